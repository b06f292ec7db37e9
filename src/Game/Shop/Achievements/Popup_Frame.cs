/*
 * Shows a picture beside its tasks and keeps one task chosen, which is unfolded in the list and
 * lit up in the picture. Initialize sets the picture and its tasks, and Refresh redraws everything
 * from them. Clicks on a row or a piece only change the choice and then call Refresh. The position
 * of a task in _frameAchievements is also its piece number, so the list must keep the order of
 * FrameState.TasksOf. A season's picture uses panelSeason as well.
 */
using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>One collectable picture and the tasks that bring its pieces. A click on a piece shows its task.</summary>
public sealed class Popup_Frame : AchievementPopup
{
    private const int OpenRowHeight = 247;

    public Text txtHeader = null!;
    public FramePicture imgFramePreview = null!;
    public MaskTextureClicker imgFramePreviewClicker = null!;
    public UIMultiSectionTableView tableFrameAchievements = null!;
    public GameObject panelFrameCompleted = null!;

    /// <summary>Offers the rest of a season's picture at once.</summary>
    public GameObject panelCompleteNow = null!;

    public Text panelCompleteNowPrice = null!;

    /// <summary>All pieces of a season's picture are there, but it was not paid for.</summary>
    public Text txtSeasonFrameNonBuyingCompleted = null!;

    public GameObject panelNormal = null!;
    public Popup_Frame_SeasonFrame panelSeason = null!;

    /// <summary>
    /// Null until Initialize; Refresh does nothing before that.
    /// </summary>
    private ResourceItem? _selectedFrame;
    private ResourceAchievement? _selectedFrameAchievement;
    private List<ResourceAchievement> _frameAchievements = [];

    public void Initialize(ResourceItem resFrame)
    {
        _selectedFrame = resFrame;
        _frameAchievements = FrameState.TasksOf(resFrame);
        // The clicker gets the mask that also divides the preview, so a click and the lit piece go
        // by the same numbers.
        imgFramePreviewClicker.texture = resFrame.spriteMask.Get()?.Texture as ImageTexture;
        var isSeason = resFrame.ContainsTag(Tag.SEASON_FRAME);
        panelNormal.SetActive(!isSeason);
        panelSeason.SetActive(isSeason);
        // The season panel is set up last, after the common parts have been drawn.
        Refresh();
        if (isSeason)
            panelSeason.Initialize(this, resFrame);
    }

    /// <summary>A season's picture lies in the bag, and has an end.</summary>
    public override void HandleEvent(GameEvent e)
    {
        if (e.type is not (GameEventType.MY_ACHIEVEMENT_UPDATED or GameEventType.MY_PLAYER_UPDATED or GameEventType.CHANGE_DAY))
            return;
        Refresh();
        panelSeason.Refresh();
    }

    public override void Refresh()
    {
        if (_selectedFrame is not { } frame)
            return;
        var (state, isSeason) = (FrameState.Of(frame), frame.ContainsTag(Tag.SEASON_FRAME));
        // With nothing chosen the first task is taken, also when Select or SelectPiece has just
        // cleared the choice. It stays null only for a picture without tasks.
        _selectedFrameAchievement ??= _frameAchievements.FirstOrDefault();
        txtHeader.Text = $"{frame.name} ({state.Done}/{state.Total})";
        imgFramePreview.Show(
            frame,
            state,
            isSeason || _selectedFrameAchievement == null ? -1 : _frameAchievements.IndexOf(_selectedFrameAchievement)
        );
        panelFrameCompleted.SetActive(state.IsComplete);
        // Comparing with a missing end gives false, so a season's picture without an end stays on
        // offer until its pieces are complete.
        panelCompleteNow.SetActive(isSeason && state.Done < state.Total && !(WorldClient.Get().serverDateTime >= frame.untilAt));
        panelCompleteNowPrice.Text = Utility.ToMoneyNum(frame.param2);
        // Level 0 is an item that was not paid for; a player without the item sees no text.
        txtSeasonFrameNonBuyingCompleted.Text =
            isSeason && state.Done == state.Total && FrameState.ItemOf(frame) is { level: 0 } ? frame.desc4 : "";
        tableFrameAchievements.Initialize(
            section => section == 0 ? _frameAchievements.Count : 0,
            (_, row, cell) =>
                cell.GetComponent<Cell_FrameTask>()!
                    .Show(_frameAchievements[row], _frameAchievements[row] == _selectedFrameAchievement, GetAchievementReward),
            (_, row) => Select(row),
            (_, row) => _frameAchievements[row] == _selectedFrameAchievement ? OpenRowHeight : 0
        );
    }

    public override void OnCancel()
    {
        base.OnCancel();
        // Collected pieces change the gallery behind this popup, if it is open.
        Host.Current.Objects.FindFirst<Popup_Achievements>()?.Refresh();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        imgFramePreviewClicker.onClick = SelectPiece;
    }

    private void Select(int row)
    {
        // A second click on the chosen row clears the choice.
        _selectedFrameAchievement = _selectedFrameAchievement == _frameAchievements[row] ? null : _frameAchievements[row];
        Refresh();
    }

    private void SelectPiece(int piece)
    {
        // The piece number serves as the index into the tasks. A piece without a task gives null,
        // and then there is no row to scroll to.
        _selectedFrameAchievement = _frameAchievements.GetSafe(piece);
        if (_selectedFrameAchievement != null)
            tableFrameAchievements.ScrollsTo(0, piece);
        Refresh();
    }
}
