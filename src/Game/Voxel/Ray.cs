/*
 * Pairs a start with a direction, kept at the length given.
 */
using System.Numerics;

namespace Hubbub.Game.Voxel;

public readonly record struct Ray(Vector3 Origin, Vector3 Direction);
