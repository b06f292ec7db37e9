using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>After a stage: three things that would help, of which the player takes one. The world stands still while they are drawn.</summary>
public sealed class Popup_LevelUp : UIPopup_Base
{
    private const float DrawSeconds = 2;

    public Popup_LevelUp_Cell[] cells = [];

    /// <summary>Other three, for a video. Only the first time.</summary>
    public Button btn_Reroll_Ad = null!;

    public void Init(int buff1, int buff2, int buff3, bool isFirst)
    {
        btn_Reroll_Ad.SetActive(isFirst && AdvertisementManager.Get().hasVideos);
        BuffRoll(buff1, buff2, buff3);
    }

    /// <summary>It stays until the world runs again.</summary>
    public override void Hide()
    {
        AdvertisementManager.Get().isShowAd = false;
        if (Scene_Game.Get() is { } scene)
            scene.OnPause(false, base.Hide);
        else
            base.Hide();
    }

    public void SelectBuff(int index)
    {
        GameManager.Get().PlayClick_Default();
        var buffID = cells[index].buffId;
        foreach (var cell in cells)
            cell.btn_Select.Interactable = false;
        EdgeClient.Get().SendPacket(new SetAddBuff { buffID = buffID });
        MyPlayerUnit.Get()?.pvebuffLsit.Add(buffID);
        Hide();
    }

    public void OnClickReroll()
    {
        AdvertisementManager.Get().isShowAd = true;
        AdvertisementManager
            .Get()
            .ClickRewardAd(
                AdUnit.PVE_Buff_Reroll,
                inUICallback: null,
                isEarned =>
                {
                    AdvertisementManager.Get().isShowAd = false;
                    if (!isEarned)
                        return;
                    EdgeClient
                        .Get()
                        .SendPacket(
                            new SetBuffReroll(),
                            reply =>
                            {
                                if (reply?.Get<SetBuffReroll.Result>() is not { } others)
                                    return;
                                btn_Reroll_Ad.SetActive(false);
                                BuffRoll(others.buff_1, others.buff_2, others.buff_3);
                            },
                            withLoading: true
                        );
                },
                isRewardItem: false
            );
    }

    private void BuffRoll(params ReadOnlySpan<int> buffs)
    {
        GameManager.Get().PlayFX("SFX_UI_Skill_Roulette");
        for (var i = 0; i < cells.Length; i++)
            cells[i].Init(buffs[i], DrawSeconds);
        Run(GoOn());
    }

    /// <summary>Others play here, too: the world does not wait until everybody has chosen.</summary>
    private static IEnumerator<Wait?> GoOn()
    {
        yield return Wait.RealSeconds(DrawSeconds);
        Scene_Game.Get()?.OnPause(false, callback: null);
    }
}
