namespace Hubbub.Engine.Objects;

/// <summary>What makes up a placement, as far as one part can be taken over without the others.</summary>
[Flags]
internal enum PlacementParts
{
    None = 0,
    Position = 1,
    Rotation = 2,
    Scale = 4,

    /// <summary>Where a rectangle hangs from left to right, and from bottom to top.</summary>
    PlaceAcross = 8,
    PlaceUp = 16,
    Width = 32,
    Height = 64,

    /// <summary>What a row or column asks a rectangle about.</summary>
    Hints = 128,
    All = 255,
}
