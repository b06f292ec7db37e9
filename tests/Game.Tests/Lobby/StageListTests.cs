using Hubbub.Workshop;

namespace Hubbub.Game.Tests.Lobby;

/// <summary>The list of PvE stages, for a player who has won the first one.</summary>
public sealed class StageListTests
{
    /// <summary>The list opens at the first stage, which used to look like the one that the player had just opened.</summary>
    [Fact]
    public void ClearedAndNewStagesAreMarked()
    {
        using var preview = new Preview();
        preview.EnterFor(nameof(Popup_PVEMode));
        preview.Open(nameof(Popup_PVEMode));
        preview.Test.StepSeconds(1);
        var picker = GameManager.Get().GetPopup<Popup_PVEMode>()!;
        var rows = picker.tableModes.GameObject.GetComponentsInChildren<Cell_PVEMode_Type>();
        Assert.Equal(
            [(true, false, false), (false, true, false), (false, false, true)],
            rows.Take(3).Select(static row => (row.objCleared.ActiveSelf, row.objNew.ActiveSelf, row.objLocked.ActiveSelf))
        );
        Assert.Equal("Play again", picker.txtStart.Text);
        picker.OnClickToMode(RoomMode.PVE_01_2);
        Assert.Equal("Play", picker.txtStart.Text);
    }
}
