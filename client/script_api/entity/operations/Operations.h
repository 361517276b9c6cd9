// What scripts can have a creature do, family by family. A family is a list of the creature's own operations, with
// small additions where scripts need another form.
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
