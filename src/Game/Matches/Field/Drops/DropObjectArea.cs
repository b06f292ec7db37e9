namespace Hubbub.Game.Matches;

/// <summary>Marks a part of a map where items are dropped, for the map's author.</summary>
public sealed class DropObjectArea : Component;
