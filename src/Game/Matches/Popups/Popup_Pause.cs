using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>The pause menu of a PvE match: the buffs chosen so far, the volumes, and the way out.</summary>
public sealed class Popup_Pause : UIPopup_Base
{
    public Slider sliderBGM = null!;
    public Slider sliderFX = null!;
    public Text txtBGM = null!;
    public Text txtFX = null!;

    /// <summary>The slots of the buffs, each with its icon. Those without a buff are hidden.</summary>
    public GameObject[] gobs = [];

    public Image[] buffIcons = [];

    public override void Initialize()
    {
        base.Initialize();
        ShowVolumes();
        SetAbility();
    }

    public void OnSliderUpdated()
    {
        GameManager.Get().bgmVolume = sliderBGM.Value;
        GameManager.Get().fxVolume = sliderFX.Value;
        txtBGM.Text = $"{(int)(sliderBGM.Value * 100)}";
        txtFX.Text = $"{(int)(sliderFX.Value * 100)}";
    }

    /// <summary>Above the menu, which keeps the world standing still.</summary>
    public void OnKeySettings()
    {
        Play_Sub();
        GameManager.Get().SpawnPopup_Normal<Popup_KeySettings>();
    }

    /// <summary>Gives the stage up. The player still sees its result.</summary>
    public void OnLeaveRoom()
    {
        var question = $"{LocalizerUtility.L("Popup_Pause_LeaveRoom_Alert")}\n{LocalizerUtility.L("Popup_Pause_LeaveRoom_Lost")}";
        GameManager
            .Get()
            .SpawnPopup_Alert(Popup_Alert.Type.YES_NO, question, answer =>
            {
                if (answer != 1)
                    return;
                Play_Back();
                EdgeClient.Get().SendPacket(new EndGame { winnerTeam = Room.TEAM_ZOMBIE });
                Hide();
            });
    }

    /// <summary>It stays until the world runs again.</summary>
    public override void Hide()
    {
        if (Scene_Game.Get() is { } scene)
            scene.pause.Release(typeof(Popup_Pause), base.Hide);
        else
            base.Hide();
    }

    private void ShowVolumes()
    {
        sliderBGM.SetWithoutNotify(GameManager.Get().bgmVolume);
        sliderFX.SetWithoutNotify(GameManager.Get().fxVolume);
        OnSliderUpdated();
    }

    public void SetAbility()
    {
        var buffs = MyPlayerUnit.Get()?.pvebuffLsit ?? [];
        for (var i = 0; i < buffIcons.Length; i++)
        {
            var row = i < buffs.Count ? ResourceBuff.Get(buffs[i]) : null;
            buffIcons[i].Sprite = row?.sprite;
            gobs[i].SetActive(row != null);
        }
    }
}
