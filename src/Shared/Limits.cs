namespace Hubbub.Shared;

/// <summary>How much of something a player may enter: dialogs take no more, and the server refuses it.</summary>
public static class Limits
{
    // In letters
    public const int ClanName = 16;
    public const int ClanText = 128;
    public const int MapNotice = 255;

    /// <summary>The longer side of the picture of a player, a clan or a map, in pixels.</summary>
    public const int PictureSide = 250;
}
