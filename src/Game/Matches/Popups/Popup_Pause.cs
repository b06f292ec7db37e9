using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>The world waits while the player has a sandwich, or wants it quieter.</summary>
public sealed class Popup_Pause : UIPopup_Base
{
    public Slider sliderBGM = null!;
    public Slider sliderFX = null!;
    public Text txtBGM = null!;
    public Text txtFX = null!;

    /// <summary>What he has chosen on the way. Those of which he has none are hidden.</summary>
    public Image[] buffIcons = [];

    public override void Initialize()
    {
        base.Initialize();
        ShowVolumes();
        SetAbility(MyPlayerUnit.Get()?.pvebuffLsit ?? []);
    }

    public void OnSliderUpdated()
    {
        (GameManager.Get().bgmVolume, GameManager.Get().fxVolume) = (sliderBGM.Value, sliderFX.Value);
        (txtBGM.Text, txtFX.Text) = ($"{(int)(sliderBGM.Value * 100)} %", $"{(int)(sliderFX.Value * 100)} %");
    }

    public void OnKeySettings()
    {
        GameManager.Get().PlayClick_Default();
        GameManager.Get().SpawnPopup_Normal<Popup_KeySettings>();
        Hide();
    }

    public void OnLeaveRoom() =>
        GameManager
            .Get()
            .SpawnPopup_Alert(Popup_Alert.Type.YES_NO, LocalizerUtility.L("Popup_Pause_LeaveRoom_Alert"), answer =>
            {
                if (answer != 1)
                    return;
                GameManager.Get().Play_Back();
                EdgeClient.Get().SendPacket(new EndGame { winnerTeam = Room.TEAM_ZOMBIE });
                Hide();
            });

    /// <summary>It stays until the world runs again.</summary>
    public override void Hide()
    {
        if (Scene_Game.Get() is { } scene)
            scene.OnPause(false, base.Hide);
        else
            base.Hide();
    }

    private void ShowVolumes()
    {
        sliderBGM.SetWithoutNotify(GameManager.Get().bgmVolume);
        sliderFX.SetWithoutNotify(GameManager.Get().fxVolume);
        OnSliderUpdated();
    }

    private void SetAbility(IReadOnlyList<int> buffs)
    {
        for (var i = 0; i < buffIcons.Length; i++)
        {
            var row = i < buffs.Count ? ResourceBuff.Get(buffs[i]) : null;
            buffIcons[i].Sprite = row?.sprite;
            buffIcons[i].GameObject.Transform.Parent!.GameObject.SetActive(row != null);
        }
    }
}
