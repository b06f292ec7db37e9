namespace Hubbub.Game.Session;

/// <summary>The room that the player is in, as far as friends and chats care.</summary>
public interface IJoinedRoom
{
    long id { get; }
    int mode { get; }
    TRoom troom { get; }

    /// <summary>Nobody plays yet, or not any more.</summary>
    bool isIdle { get; }

    TPlayer? GetTPlayerByID(long playerID);
    bool IsBlockedChat(long playerID);
    void AddBlockChat(long playerID, bool enable);
}

public static class JoinedRoom
{
    /// <summary>None outside a room.</summary>
    public static IJoinedRoom? Current => GameManager.Get().room;
}
