namespace Hubbub.Game.Matches;

/// <summary>Marks a scene in which jump courses are tried out; maps may carry it.</summary>
public sealed class TestJumpModeMapLoad : Component;
