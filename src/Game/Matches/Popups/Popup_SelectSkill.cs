using Hubbub.Engine.Templates;
using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>The server offers some skills; the player takes one along.</summary>
public sealed class Popup_SelectSkill : UIPopup
{
    private const float FadeDelay = 1,
        FadeSeconds = 1.5f;

    /// <summary>A choice, with "Name" and "Icon".</summary>
    public Toggle cellTemplate = null!;

    public Text txtDesc = null!;
    public CanvasGroup canvasGroup = null!;

    private readonly List<Toggle> _cells = [];
    private IReadOnlyList<int> _dataIDs = [];
    private int _hashID;

    private int Chosen => _dataIDs.ElementAtOrDefault(_cells.FindIndex(cell => cell.IsOn));

    public void Initialize(ShowSelectSkill l)
    {
        canvasGroup.Alpha = 0;
        canvasGroup.TweenAlpha(1, FadeSeconds).Delay(FadeDelay);
        ShowControls(false);
        _hashID = l.hashID;
        Show(l.dataIDs);
    }

    public override void OnOK()
    {
        EdgeClient.Get().SendPacket(new SelectSkill { dataID = Chosen, hashID = _hashID });
        Hide(null);
    }

    public override void Hide(Action? callback)
    {
        base.Hide(callback);
        ShowControls(true);
    }

    private void Show(IReadOnlyList<int> dataIDs)
    {
        _dataIDs = dataIDs;
        cellTemplate.SetActive(false);
        foreach (var id in dataIDs)
        {
            var (cell, row) = (cellTemplate.Clone(cellTemplate.Transform.Parent, active: true), ResourceSkill.Get(id));
            cell.Get<Text>("Name")?.Text = row?.name ?? "";
            cell.Get<Image>("Icon")?.Sprite = row?.sprite;
            cell.Changed.Add(_ => txtDesc.Text = ResourceSkill.Get(Chosen)?.desc ?? "");
            _cells.Add(cell);
        }
        if (_cells.Count > 0)
            _cells[0].IsOn = true;
    }

    private static void ShowControls(bool visible)
    {
        if (Scene_Game.Get() is not { } scene)
            return;
        scene.visibleController = visible;
        scene.Refresh();
    }
}
