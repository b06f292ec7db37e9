// x
// x
// x
// x
