using Hubbub.Engine.Services;

namespace Hubbub.Game.Session;

/// <summary>
/// The player who is signed in: what the servers know, with the bag, the clan and the money. It keeps itself up to date. Each sign-in makes
/// a new one.
/// </summary>
public sealed partial class MyPlayer : EventListener, IDisposable
{
    public const string FollowModeKey = "OnFollowMode";

    private TPlayer _tplayer;
    private int _oldLevel = -1;

    public MyPlayer(LoginResult lr, TPlayer tplayer)
    {
        _tplayer = Complete(tplayer, null);
        achievements = lr.achievements;
        wallet = new PlayerWalletManager(this, lr);
        WorldClient.Get().AddListener(this);
        GameManager.Get().AddListener(this);
    }

    public long id => tplayer.id;
    public PlayerWalletManager wallet { get; }

    /// <summary>What a record leaves out stays as it was.</summary>
    public TPlayer tplayer
    {
        get => _tplayer;
        set
        {
            _tplayer = Complete(value, _tplayer);
            isNewToEdge = true;
            GameManager.Get().DispatchEvent(GameEventType.MY_PLAYER_UPDATED);
        }
    }

    // The parts of the record that are always there
    public TPlayerPublic @public => tplayer.@public!;
    public TPlayerPrivate @private => tplayer.@private!;
    public List<TItem> bag => tplayer.privateBag!.items;

    /// <summary>None until a screen of the clan has fetched it.</summary>
    public TClan? tclan { get; set; }

    /// <summary>Something has changed since the edge server last read the player, which it does only at a login.</summary>
    public bool isNewToEdge { get; private set; }

    public List<TAchievement> achievements { get; }
    public List<TMail> mails { get; set; } = [];
    public bool hasNewMails { get; set; }

    /// <summary>The camera follows the player's unit, unless the player chose otherwise.</summary>
    public bool isFollowCamearMode
    {
        get
        {
            if (Preferences.GetText(FollowModeKey) == "")
                Preferences.Set(FollowModeKey, bool.TrueString);
            return !bool.TryParse(Preferences.GetText(FollowModeKey), out var follows) || follows;
        }
    }

    /// <summary>None before the first sign-in.</summary>
    public static MyPlayer? Get() => GameManager.Get().myPlayer;

    public void Dispose()
    {
        WorldClient.Get().RemoveListener(this);
        GameManager.Get().RemoveListener(this);
        wallet.Dispose();
        achievements.Clear();
        tclan = null;
        _tplayer = Complete(new TPlayer(), null); // a late callback that still holds this player reads nothing instead of failing
    }

    public void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.MY_PLAYER_UPDATED)
            ReportLevel();
        else if (e.type == GameEventType.EDGE_LOGINED)
            isNewToEdge = false;
        if (e is not { type: GameEventType.SOCKET_GOT_PACKET, args: [Packet packet, ..] })
            return;
        switch (packet.type)
        {
            case Packet.Type.CashItemUpdated when packet.Get<CashItemUpdated>()?.titem is { } item:
                TakeItem(item);
                isNewToEdge = true;
                GameManager.Get().DispatchEvent(GameEventType.MY_PLAYER_UPDATED);
                break;
            case Packet.Type.AchievementUpdated when packet.Get<AchievementUpdated>()?.achievement is { } achievement:
                TakeAchievement(achievement);
                GameManager.Get().DispatchEvent(GameEventType.MY_ACHIEVEMENT_UPDATED);
                break;
            case Packet.Type.GotNewMails:
                hasNewMails = true;
                GameManager.Get().DispatchEvent(GameEventType.MY_PLAYER_UPDATED);
                break;
        }
    }

    private static TPlayer Complete(TPlayer record, TPlayer? old)
    {
        record.@public ??= old?.@public ?? new TPlayerPublic();
        record.@private ??= old?.@private ?? new TPlayerPrivate();
        record.game ??= old?.game ?? new TPlayerGame();
        record.clan ??= old?.clan ?? new TPlayerClan();
        record.privateBag ??= old?.privateBag ?? new TPlayerPrivateBag();
        return record;
    }

    /// <summary>The first update after the sign-in only says where the player stands.</summary>
    private void ReportLevel()
    {
        if (_oldLevel > 0 && _oldLevel < @public.level)
            PlatformManager.Get().SendPlayerLevelAchievedEventLog(@public.level);
        _oldLevel = @public.level;
    }
}
