using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>The player himself, beside what he carries: how he looks right now, and what he has done in this match.</summary>
public sealed class Popup_ItemInfo : UIPopup, IStandIn
{
    /// <summary>A <see cref="UnitStage"/>.</summary>
    public Template stage = null!;

    public RawImage goUnit = null!;
    public Text txtName = null!;
    public OptionUI prefab = null!;

    private UnitStage? _mirror;

    public override void Refresh()
    {
        if (MyPlayer.Get() is not { } player)
            return;
        txtName.Text =
            $"{LocalizerUtility.L("LV", player.@public.level)} {GlobalUtility.ColorfyName(player.@public.name, player.@public.nameColor)}";
        ShowUnit(player);
        ShowActions();
    }

    public void FillWithStandIns()
    {
        InventorySamples.Prepare();
        Refresh();
    }

    /// <summary>A zombie sees a zombie.</summary>
    private void ShowUnit(MyPlayer player)
    {
        if (_mirror == null)
            managedObjects.Add((_mirror = stage.Create<UnitStage>()).GameObject);
        _mirror.ShowIn(goUnit);
        _mirror.Bring(
            MyPlayerUnit.Get() is { isZombie: true } ? player.@public.zombieAvatar : player.@public.avatar,
            player.tplayer.clothes
        );
    }

    private void ShowActions()
    {
        var lines = new OptionLines(prefab);
        lines.Clear();
        if (Room.Get() is not { } room || room.myTRoomPlayer.game is not { } game)
            return;
        var mode = room.modeManager;
        var names = game.team == Room.TEAM_ZOMBIE ? mode.resultZombieColumns : mode.resultSurvivorColumns;
        foreach (var (i, count) in mode.GetCounts(game).Index())
            lines.Add().Show(mode.resultIcons[i], LocalizerUtility.L(names[i]), count);
    }
}
