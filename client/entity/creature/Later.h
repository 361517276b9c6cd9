// Marks operations of the creature that others may call already and that their builder still has to fill; they answer
// harmlessly until then. Whoever builds one takes the mark away. When none is left, so does this file.
#pragma once

#define LATER
