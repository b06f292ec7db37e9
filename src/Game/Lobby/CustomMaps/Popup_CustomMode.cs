using Hubbub.Engine.Input;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>The maps that players have made: all of them, the rooms in which they are played, and the player's own.</summary>
[PopupFolder("GameMode")]
public sealed class Popup_CustomMode : UIPopup_Base
{
    public const int TAB_MAPS = 0,
        TAB_ROOMS = 1,
        TAB_CREATE = 2;

    public UITabBar tab = null!;

    /// <summary>Only maps can be searched.</summary>
    public GameObject searchField = null!;

    public InputField inputKeyword = null!;

    private bool isInit;
    private bool _hasTyped,
        _hasLists;

    public Panel_CustomMode_Maps Maps => (Panel_CustomMode_Maps)tabs[TAB_MAPS]!;
    public Panel_CustomMode_Rooms Rooms => (Panel_CustomMode_Rooms)tabs[TAB_ROOMS]!;
    public Panel_CustomMode_Create Create => (Panel_CustomMode_Create)tabs[TAB_CREATE]!;

    /// <summary>What the server said last.</summary>
    [RuntimeState]
    public GetCustomMaps.Result CustomMaps { get; private set; } = new();

    /// <summary>1 when that is an answer to a search.</summary>
    [RuntimeState]
    public int TypeInputKeyword { get; private set; }

    /// <summary>The first time the tabs ask the server when they start.</summary>
    public override void Initialize()
    {
        base.Initialize();
        _hasTyped = false;
        if (isInit)
            InitRoomUI();
        isInit = true;
    }

    /// <summary>The lobby's room list has changed.</summary>
    public override void Refresh() => Rooms.Refresh();

    public void OnTab()
    {
        searchField.SetActive(tab.selected == TAB_MAPS);
        ShowTab(tab.selected);
        if (tab.selected != TAB_ROOMS)
            RequestGet();
    }

    public void OnTyped() => _hasTyped = true;

    public void OnSearch()
    {
        RequestGet();
        ScrollToTop();
    }

    /// <summary>The player went elsewhere. The field gets the caret by itself, so that is no edit yet; and Escape closes the browser.</summary>
    public void OnEndEdit(EditEnd reason)
    {
        if (reason == EditEnd.Left && _hasTyped)
            Run(SearchAfterPress());
        else
            _hasTyped = false;
    }

    public void RequestGet(bool withLoading = true)
    {
        _hasTyped = false;
        var keyword = inputKeyword.Text.Trim();
        var type = keyword != "" ? 1 : 0;
        WorldClient
            .Get()
            .Ask<GetCustomMaps.Result>(
                new GetCustomMaps { type = type, keyword = keyword },
                withLoading: withLoading,
                judge: Judge.None,
                onReply: result => HandleLists(result, type)
            );
    }

    /// <summary>Something changed: the lists begin anew, without a search.</summary>
    public void RefreshInputKeyword()
    {
        inputKeyword.SetWithoutNotify("");
        RequestGet();
    }

    public void InitRoomUI()
    {
        RefreshInputKeyword();
        ScrollToTop();
    }

    /// <summary>A request covers the screen, and what was pressed to leave the field has to count. A tab asks by itself.</summary>
    private IEnumerator<Wait?> SearchAfterPress()
    {
        while (Inputs.Touches.Count > 0)
            yield return null;
        if (_hasTyped)
            OnSearch();
    }

    /// <summary>A failure does not say that there are no maps: the lists stay as they are, and without any the window closes.</summary>
    private void HandleLists(GetCustomMaps.Result? result, int type)
    {
        if (!this.IsAlive())
            return;
        if (result != null && StatusCode.IsSuccess(result.status))
        {
            (CustomMaps, TypeInputKeyword, _hasLists) = (result, type, true);
            RefreshTabs();
        }
        else if (GameManager.Get().IsOpen(this))
        {
            if (!_hasLists)
                Hide();
            if (result != null)
                Prompts.ShowNoAnswer();
        }
    }

    private void ScrollToTop()
    {
        Maps.BestMaps_ScrollsToTop();
        Maps.NewMaps_ScrollsToTop();
        Create.MyMaps_ScrollsToTop();
    }
}
