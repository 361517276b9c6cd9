// Operations of creatures for scripts, grouped into families. Each family lists the creature's own operations and adds
// functions where scripts need a different form.
#pragma once

namespace engine::script {
struct ClassBinding;
}

namespace client {

void AddModelOperations(engine::script::ClassBinding& binding);
void AddCommandOperations(engine::script::ClassBinding& binding);
void AddMountOperations(engine::script::ClassBinding& binding);
void AddVisibilityOperations(engine::script::ClassBinding& binding);
void AddHUDOperations(engine::script::ClassBinding& binding);
void AddAppearanceOperations(engine::script::ClassBinding& binding);
void AddPlaceOperations(engine::script::ClassBinding& binding);

}  // namespace client
