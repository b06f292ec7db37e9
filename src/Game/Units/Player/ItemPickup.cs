using Hubbub.Game.Core;
using Hubbub.Game.Network;
using network;

namespace Hubbub.Game.Units;

/// <summary>Lies in the field until the player's unit comes by and looks at it. The server says whether he gets it.</summary>
public sealed class ItemPickup : Component
{
    private const string Sound = "SFX_UI_Acquire_Default";

    private bool _isAskedFor;

    /// <summary>As the server calls it.</summary>
    [RuntimeState] public long dropItemID { get; set; }

    /// <summary>Asks for it, once at a time.</summary>
    public void Pickup()
    {
        if (_isAskedFor || dropItemID == 0) return;
        _isAskedFor = true;
        GameManager.Get().PlayFX(Sound, Transform);
        EdgeClient.Get().SendPacket(new GetDropItem { dropItemID = dropItemID }, _ => _isAskedFor = false);
    }
}
