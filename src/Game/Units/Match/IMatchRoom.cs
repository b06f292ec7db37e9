namespace Hubbub.Game.Units;

/// <summary>The room that a match is played in, as far as its units care.</summary>
public interface IMatchRoom
{
    /// <summary>A number of <see cref="RoomMode"/>.</summary>
    int mode { get; }

    bool isPVEMode => RoomMode.isPVEMode(mode);
    bool isStoryMode => RoomMode.isStoryMode(mode);
    bool isJumpMode => mode == RoomMode.JUMP;

    /// <summary>Nobody plays yet, or not any more.</summary>
    bool isIdle { get; }

    bool isPlaying { get; }

    /// <summary>From the first moment of play until the result is shown.</summary>
    bool isStarted { get; }

    /// <summary>The player only watches.</summary>
    bool observing { get; }

    /// <summary>The unit that the player watches.</summary>
    MovableUnit? observeUnit { get; }

    /// <summary>The player's own record in this room: skill buttons, weapon.</summary>
    TPlayer myTRoomPlayer { get; }

    IHPDisplay modeManager { get; }

    TPlayer? GetTPlayerByID(long playerID);

    // The weapon that a player has in this match; 0 for somebody who is not in the room
    int GetWeaponDataID(long playerID);
    int GetWeaponLevel(long playerID);

    // The bag that the player carries in the room
    int CountGameItemByDataID(int itemDataID);
    bool UseGameBagItem(int itemDataID);
    TItem? GetMagazineItem(ResourceItem weapon);

    /// <summary>A unit came to a checkpoint of a jump course.</summary>
    void HandleLocation(long playerID, string key) { }
}

/// <summary>Whose health a mode lets be seen, and how.</summary>
public interface IHPDisplay
{
    /// <summary>Also of others than the player.</summary>
    bool isDisplayOtherHP { get; }

    bool isDisplayAllyHP { get; }
    bool isDisplayEnemyHP { get; }

    /// <summary>One bar instead of a tick for every ten points.</summary>
    bool isSingleHP { get; }
}
