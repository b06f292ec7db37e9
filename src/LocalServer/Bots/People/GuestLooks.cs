namespace Hubbub.LocalServer.Bots;

/// <summary>
/// What a room bot is called and looks like, as places in the lists of the roster. The bot's number holds it all, so nobody keeps it.
/// </summary>
/// <param name="Face">From 1; 0 for nothing. So is the back.</param>
internal readonly record struct GuestLooks(int Name, int Level, int Avatar, int Hat, int Face = 0, int Back = 0)
{
    public const int HighestLevel = 63;
    private const int Bits = 32;

    /// <param name="count">Tells those who look alike apart.</param>
    public long ToNumber(int count) => (long)count << Bits | (uint)(Name | Level << 8 | Avatar << 14 | Hat << 18 | Face << 23 | Back << 27);

    public static GuestLooks Of(long number)
    {
        var looks = (int)(number & 0xFFFF_FFFF);
        return new(looks & 255, looks >> 8 & HighestLevel, looks >> 14 & 15, looks >> 18 & 31, looks >> 23 & 15, looks >> 27 & 15);
    }
}
