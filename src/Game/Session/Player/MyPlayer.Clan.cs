namespace Hubbub.Game.Session;

// Who is who in the player's clan; see ClanRole.
public sealed partial class MyPlayer
{
    /// <summary>The own record tells it before the clan has been asked for.</summary>
    public int clanRole => Math.Max(tclan == null ? tplayer.clan?.role ?? 0 : GetClanRole(id), ClanRole.NORMAL);

    public TPlayer? clanMaster => FindInClan(ClanRole.MASTER);
    public TPlayer? clanSubMaster => FindInClan(ClanRole.SUB_MASTER);

    /// <summary>-1 for somebody outside the clan.</summary>
    public int GetClanRole(long playerID) => tclan?.players.Find(member => member.id == playerID) is { } found ? found.clan?.role ?? 0 : -1;

    private TPlayer? FindInClan(int role) => tclan?.players.Find(member => member.clan?.role == role);
}
