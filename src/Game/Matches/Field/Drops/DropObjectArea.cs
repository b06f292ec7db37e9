namespace Hubbub.Game.Matches;

/// <summary>Marks a part of a map where items are dropped, for whoever builds the map.</summary>
public sealed class DropObjectArea : Component;
