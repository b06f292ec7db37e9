/*
 * Shows the notices on one tab and the community links on the other. Initialize hides the
 * contents, requests the notices, decides which links to offer and selects the first tab;
 * HandleNotices then reveals the popup or closes it. Each reply replaces all cells of the one
 * before.
 */
using Hubbub.Engine.Services;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>The operators' notices, which unfold on a click, and the links to the game's community pages.</summary>
public sealed class Popup_Notice : UIPopup_Base
{
    /// <summary>
    /// These are indexes into toggles, so the order of that array must match.
    /// </summary>
    private const int Notices = 0,
        Social = 1;

    public Toggle[] toggles = [];
    public Text txtHeader = null!;

    /// <summary>Stays hidden; each notice is a copy of it.</summary>
    public Cell_Notice prefabNotice = null!;

    /// <summary>Says that there are no notices.</summary>
    public GameObject objEmpty = null!;

    public GameObject facebook = null!,
        discord = null!,
        naverafe = null!,
        twitter = null!;

    /// <summary>
    /// Keeps the copies so that the next reply can destroy them; the prefab itself is not in here.
    /// </summary>
    private readonly List<GameObject> _noticeCells = [];

    /// <summary>Notices are not tracked as read, so their button never has a badge.</summary>
    public static bool HasNew() => false;

    public override void Initialize()
    {
        base.Initialize();
        contents!.SetActive(false);
        prefabNotice.SetActive(false);
        RequestGet();
        Set_Community();
        foreach (var (i, toggle) in toggles.Index())
            toggle.SetWithoutNotify(i == Notices);
        // The toggles were set without notifying, so the header and the tab must be set by hand.
        // It has to come after the loop, because ShowChosenTab ignores a tab whose toggle is off.
        OnClickToNotice();
    }

    public void RequestGet() =>
        WorldClient.Get().Ask<GetNotices.Result>(new GetNotices(), withLoading: true, judge: Judge.None, onReply: HandleNotices);

    /// <summary>Offers the communities of the device's language. Without any address there is only one page, and so no tabs.</summary>
    public void Set_Community()
    {
        facebook.SetActive(Links.Has("FacebookPageURL"));
        discord.SetActive(Links.Has("DiscordURL"));
        // This link and the next need both the fitting device language and an address; the other
        // two need only an address.
        naverafe.SetActive(Device.Language == "Korean" && Links.Has("CafeURL"));
        twitter.SetActive(Device.Language == "Japanese" && Links.Has("TwitterURL"));
        var hasLinks = facebook.ActiveSelf || discord.ActiveSelf || naverafe.ActiveSelf || twitter.ActiveSelf;
        // Hides the parent of the toggle, not just the toggle, so that no lone tab remains.
        toggles[Social].Transform.Parent!.GameObject.SetActive(hasLinks);
    }

    public void OnClickToNotice() => ShowChosenTab(Notices, "Popup_Notice");

    public void OnClicktoMain() => ShowChosenTab(Notices, "Popup_Main");

    public void OnClickToSocial() => ShowChosenTab(Social, "Popup_Notice_Social");

    public void OnFacebook() => Links.Open("FacebookPageURL");

    public void OnTwitter() => Links.Open("TwitterURL");

    public void OnDiscord() => Links.Open("DiscordURL");

    public void OnCafe() => Links.Open("CafeURL");

    private void ShowChosenTab(int tab, string title)
    {
        Play_Sub();
        // A call for a toggle that is not on must not change the header or the tab.
        if (!toggles[tab].IsOn)
            return;
        txtHeader.Text = LocalizerUtility.L(title);
        ShowTab(tab);
    }

    private void HandleNotices(GetNotices.Result? result)
    {
        if (!this.IsAlive())
            return;
        // No reply closes the popup without a message, while a refusal with no notices closes it
        // and tells the player why. A successful reply with no notices keeps it open and shows
        // objEmpty.
        if (result == null)
        {
            Hide();
            return;
        }
        if (result is { status: < StatusCode.SUCCESS, notices.Count: 0 })
        {
            Hide();
            Prompts.TellOfRefusal(result);
            return;
        }
        contents!.SetActive(true);
        objEmpty.SetActive(result.notices.Count == 0);
        foreach (var cell in _noticeCells)
            cell.Destroy();
        _noticeCells.Clear();
        foreach (var notice in result.notices.TakeRows())
            Add(notice);
    }

    private void Add(TNotice notice)
    {
        // The prefab is inactive, so the copy has to be activated explicitly.
        var cell = prefabNotice.Clone(prefabNotice.Transform.Parent, active: true);
        _noticeCells.Add(cell.GameObject);
        cell.Show(notice);
    }
}
