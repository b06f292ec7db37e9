/*
 * Offers the change of sides and the television only while the room's mode is TOWN, and checks the
 * mode again when a button is pressed. Prepare sets up the buttons and resets the television flag.
 * ChangeSides sends a packet and bars itself for three seconds, with the sweep's own visibility as
 * the lock. ToggleTv goes through TurnTv, which changes the screens, the icon and GameManager's
 * bTownTv together.
 */
using Hubbub.Engine.Templates;
using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>What there is to do in the town: change sides, and watch television.</summary>
[Rectangle]
public sealed class Panel_Town : UIComponent
{
    private const float SecondsBetweenChanges = 3;

    public Button bt_TownChangeTeam = null!;

    /// <summary>Covers the button until sides can be changed again.</summary>
    public Sweep image_CoolTime = null!;

    public Button TownTv = null!;
    public Icon imgTownTv = null!;

    /// <summary>The shapes of that icon: off and on.</summary>
    public string[] sp_toggleicon = [];

    private static bool IsInTown => Room.Get()?.mode == RoomMode.TOWN;

    public void Prepare()
    {
        bt_TownChangeTeam.SetActive(IsInTown);
        TownTv.SetActive(IsInTown);
        GameManager.Get().bTownTv = false; // the town's screens begin dark
    }

    public void ChangeSides()
    {
        // A press within the three seconds ends here, without sound or packet.
        if (image_CoolTime.GameObject.ActiveSelf)
            return;
        GameManager.Get().PlayClick_Default();
        if (!IsInTown)
            return;
        image_CoolTime.SetActive(true);
        image_CoolTime.KillTweens();
        // Fills to 1 in 3 seconds; only then is the sweep emptied and hidden, which lets the next
        // press through.
        image_CoolTime
            .TweenAmount(1, SecondsBetweenChanges)
            .OnComplete(() =>
            {
                image_CoolTime.Amount = 0;
                image_CoolTime.SetActive(false);
            });
        EdgeClient.Get().SendPacket(new TownChangeTeam { id = MyPlayer.Get()!.id });
    }

    public void ToggleTv()
    {
        if (!IsInTown)
            return;
        PlayClick();
        // Switching off happens at once; switching on waits for answer 1, and any other answer
        // changes nothing.
        if (GameManager.Get().bTownTv)
            TurnTv(false);
        else
            GameManager
                .Get()
                .SpawnPopup_Alert(Popup_Alert.Type.YES_NO, LocalizerUtility.L("Popup_TownTv"), answer =>
                {
                    if (answer == 1)
                        TurnTv(true);
                });
    }

    private void TurnTv(bool isOn)
    {
        foreach (var screen in Host.Current.Objects.FindAll<TownScreen>())
            screen.SetPlaying(isOn);
        imgTownTv.Shape = sp_toggleicon[isOn ? 1 : 0];
        GameManager.Get().bTownTv = isOn;
    }
}
