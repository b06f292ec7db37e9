namespace Hubbub.Game.Matches;

/// <summary>Marks the clouds of a map: its models are in nobody's way.</summary>
public sealed class CloudManager : Component;
