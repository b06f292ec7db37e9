namespace Hubbub.Game.Units;

/// <summary>Lies in the field until the player's unit comes by and looks at it. The server says whether he gets it.</summary>
public sealed class ItemData : Component
{
    private const string Sound = "SFX_UI_Acquire_Default";

    /// <summary>Seconds until it is worth asking again for what the player cannot have.</summary>
    private const double Pause = 3;

    private long _dropItemID;
    private bool _isAskedFor;
    private double _askAgainAt;

    /// <summary>Says which of the field's items this is.</summary>
    public void HandleTDropItem(TDropItem dropItem) => _dropItemID = dropItem.id;

    /// <summary>Asks for it, once at a time.</summary>
    public void Pickup()
    {
        if (_isAskedFor || _dropItemID == 0 || Time.Now < _askAgainAt)
            return;
        _isAskedFor = true;
        GameManager.Get().PlayFX(Sound, Transform);
        EdgeClient
            .Get()
            .SendPacket(new GetDropItem { dropItemID = _dropItemID }, reply =>
            {
                _isAskedFor = false;
                if (reply?.Get<GetDropItem.Result>() is { status: < 0 })
                    _askAgainAt = Time.Now + Pause;
            });
    }
}
