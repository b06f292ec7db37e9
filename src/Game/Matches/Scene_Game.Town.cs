/*
 * Handles the buttons of the town, whose press handlers do nothing in any other mode. Changing
 * sides sends a packet and starts a pause, and the active cover image is the only record that the
 * pause still runs. The television's state lives in the GameManager, and TurnTownTv brings
 * screens, icon and that flag into line together.
 */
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

    /// <summary>The shapes of that icon: off and on.</summary>
    public string[] sp_toggleicon = [];

    private bool isInTown => room.mode == RoomMode.TOWN;

    /// <summary>
    /// At most one of the two shows: inside the zone the auto attack, outside it the button, if
    /// isChangeTeam allows it. With showHP both are hidden.
    /// </summary>
    public void EnteredSetButtonChangeTeamZoneAndTownAutoAttack(bool showHP, bool changeTeamZone, bool isChangeTeam)
    {
        bt_TownChangeTeam.SetActive(isChangeTeam && !changeTeamZone && !showHP);
        panel_TownAutoAttack.GameObject.SetActive(changeTeamZone && !showHP);
    }

    private void PrepareTown()
    {
        bt_TownChangeTeam.SetActive(isInTown);
        TownTv.SetActive(isInTown);
    }

    public void OnTownChangeTeam()
    {
        // While the cover is active a press is dropped, without even a click.
        if (image_CoolTime.GameObject.ActiveSelf)
            return;
        GameManager.Get().PlayClick_Default();
        if (!isInTown)
            return;
        image_CoolTime.SetActive(true);
        image_CoolTime.KillTweens();
        image_CoolTime
            .TweenAmount(1, TeamPause)
            .OnComplete(() =>
            {
                // Emptied so that the next sweep starts from 0 again; hiding the cover is what
                // lets the button work.
                image_CoolTime.Amount = 0;
                image_CoolTime.SetActive(false);
            });
        // The pause counts from the press, not from an answer.
        EdgeClient.Get().SendPacket(new TownChangeTeam { id = MyPlayer.Get()!.id });
    }

    public void ToggleTownTv()
    {
        if (!isInTown)
            return;
        PlayClick();
        // Switching off happens at once; switching on needs a yes.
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
        foreach (var screen in Host.Current.Objects.FindAll<TownScreen>())
            screen.SetPlaying(isOn);
        // The array needs two entries, as index 0 or 1 is read.
        imgTownTv.Shape = sp_toggleicon[isOn ? 1 : 0];
        GameManager.Get().bTownTv = isOn;
    }
}
