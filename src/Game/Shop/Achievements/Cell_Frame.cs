/*
 * Draws one gallery entry from the FrameState worked out at each Show, and keeps the picture and
 * the zoom callback for a later click. OnZoom relies on an earlier Show, since it decides by the
 * badge that was set there.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>A collectable picture in the gallery.</summary>
public sealed class Cell_Frame : UICell
{
    public Text txtName = null!,
        txtDesc = null!,
        txtProgress = null!;

    /// <summary>On a season's picture only.</summary>
    public GameObject Panel_SeasonFrame = null!;

    public Text txtSeason = null!;

    /// <summary>All pieces are there; there is none yet; one waits.</summary>
    public GameObject objCompleted = null!,
        objEmpty = null!,
        objNew = null!;

    public FramePicture Preview = null!;

    private ResourceItem _frame = null!;
    private Action<ResourceItem>? _zoom;

    public void Show(ResourceItem frame, Action<ResourceItem> zoom)
    {
        _frame = frame;
        _zoom = zoom;
        var state = FrameState.Of(frame);
        txtName.Text = frame.name;
        // A picture without an end keeps desc; one with an end changes to desc3 from that moment
        // of server time.
        txtDesc.Text = frame.untilAt is not { } end || WorldClient.Get().serverDateTime < end ? frame.desc : frame.desc3;
        txtProgress.Text = $"({state.Done}/{state.Total})";
        Panel_SeasonFrame.SetActive(frame.ContainsTag(Tag.SEASON_FRAME));
        txtSeason.Text = frame.desc2;
        objCompleted.SetActive(state.IsComplete);
        // A waiting piece counts here, so 0 collected and 1 waiting is not empty.
        objEmpty.SetActive(state.Done + state.Waiting == 0);
        objNew.SetActive(state.Waiting > 0);
        Preview.Show(frame, state, selected: -1);
    }

    /// <summary>Only finished pictures want to be looked at.</summary>
    public void OnZoom()
    {
        PlayClick();
        // The badge of a season's picture also needs payment, so a full but unpaid one gets the
        // alert.
        if (objCompleted.ActiveSelf)
            _zoom?.Invoke(_frame);
        else
            GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L("Popup_Achievements_Frame_NotCompleted_Alert"));
    }
}
