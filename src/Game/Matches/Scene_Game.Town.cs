using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

// What there is to do in the town: change sides, practise in peace, and watch television.
public sealed partial class Scene_Game
{
    private const float TeamPause = 3;

    public Button bt_TownChangeTeam = null!;

    /// <summary>Covers the button until sides can be changed again.</summary>
    public Sweep image_CoolTime = null!;

    public Button TownTv = null!;
    public Icon imgTownTv = null!;

    private bool isInTown => room.mode == RoomMode.TOWN;

    public void EnteredSetButtonChangeTeamZoneAndTownAutoAttack(bool showHP, bool changeTeamZone, bool isChangeTeam)
    {
        bt_TownChangeTeam.SetActive(isChangeTeam && !changeTeamZone && !showHP);
        panel_TownAutoAttack.GameObject.SetActive(changeTeamZone && !showHP);
    }

    private void RefreshTown()
    {
        if (_room == null)
            return;
        var unit = isInTown ? MyPlayerUnit.Get() : null;
        EnteredSetButtonChangeTeamZoneAndTownAutoAttack(
            unit?.IsIn(MovableUnit.DuelZone) == true,
            unit?.isMinning == true,
            unit?.HasBuff(BuffIDs.TOWN_TRANSFORMING_OBJECT) == false
        );
        TownTv.SetActive(isInTown);
        imgTownTv.Shape = GameManager.Get().bTownTv ? "tvOn" : "tv";
    }

    public void OnTownChangeTeam()
    {
        if (!isInTown || image_CoolTime.Amount > 0)
            return;
        PlayClick();
        image_CoolTime.Amount = 1;
        image_CoolTime.TweenAmount(0, TeamPause);
        EdgeClient.Get().SendPacket(new TownChangeTeam { id = MyPlayer.Get()!.id });
    }

    public void ToggleTownTv()
    {
        if (!isInTown)
            return;
        PlayClick();
        if (GameManager.Get().bTownTv)
            TurnTownTv(false);
        else
            GameManager
                .Get()
                .SpawnPopup_Alert(Popup_Alert.Type.YES_NO, LocalizerUtility.L("Popup_TownTv"), answer =>
                {
                    if (answer == 1)
                        TurnTownTv(true);
                });
    }

    private void TurnTownTv(bool isOn)
    {
        GameManager.Get().bTownTv = isOn;
        RefreshTown();
    }
}
