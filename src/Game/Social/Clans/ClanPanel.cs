using Hubbub.Engine.Templates;

namespace Hubbub.Game.Social;

/// <summary>A page of the player's own clan.</summary>
public abstract class ClanPanel : UIPanel_New
{
    /// <summary>The window that holds the clan; none in <see cref="Scene_Clan"/>.</summary>
    [RuntimeState]
    public Popup_Clan? popupClan;

    public static bool IsMaster => MyPlayer.Get()?.clanRole == ClanRole.MASTER;
    public static bool IsSubMaster => MyPlayer.Get()?.clanRole == ClanRole.SUB_MASTER;

    /// <summary>The player may edit the clan's texts, manage its members and stock its shop.</summary>
    public static bool IsLeading => IsMaster || IsSubMaster;

    public virtual void Initialize(Popup_Clan popupClan) => this.popupClan = popupClan;
}
