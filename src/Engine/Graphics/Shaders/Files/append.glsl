// Append buffers for compute kernels. The engine binds a buffer's counter to the block named like it with "_Counter" appended.

// Declares the elements as NAME_Items and the counter as NAME_Count.
#define APPEND_BUFFER(type, name) layout(std430) buffer name { type name##_Items[]; }; layout(std430) buffer name##_Counter { uint name##_Count; };

// Appends an element. A full buffer drops it, and its counter stays at the capacity.
#define APPEND(name, value) { uint appendCapacity = uint(name##_Items.length()); uint appendIndex = atomicAdd(name##_Count, 1u); if (appendIndex < appendCapacity) name##_Items[appendIndex] = (value); else atomicMin(name##_Count, appendCapacity); }
