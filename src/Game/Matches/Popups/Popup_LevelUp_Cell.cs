using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>Pictures rush by until one stays: what the player may take.</summary>
public sealed class Popup_LevelUp_Cell : UICell
{
    private const float PictureSeconds = 0.08f;

    public Image img_Slot = null!;
    public Button btn_Select = null!;
    public Text txt_BuffName = null!,
        txt_Tooltip = null!;

    private IReadOnlyList<int> _others = [];
    private float _left,
        _untilNext;

    [RuntimeState]
    public int buffId { get; private set; } = -1;

    /// <param name="seconds">Until it can be taken, whether the world runs or not.</param>
    public void Init(int selectId, float seconds)
    {
        (buffId, _left, _untilNext) = (selectId, seconds, 0);
        _others = ResourcePVEPlayerData.Get()?.playerBuffLists.datas ?? [];
        (txt_BuffName.Text, txt_Tooltip.Text) = ("", "");
        btn_Select.Interactable = false;
    }

    protected override void OnUpdate()
    {
        if (_left <= 0)
            return;
        _left -= Time.UnscaledDelta;
        _untilNext -= Time.UnscaledDelta;
        if (_left <= 0)
            ShowResult();
        else if (_untilNext <= 0 && _others.Count > 0)
        {
            _untilNext = PictureSeconds;
            img_Slot.Sprite = ResourceBuff.Get(_others[Random.Shared.Next(_others.Count)])?.sprite;
        }
    }

    private void ShowResult()
    {
        var buff = ResourceBuff.Get(buffId);
        (img_Slot.Sprite, txt_BuffName.Text, txt_Tooltip.Text) = (buff?.sprite, buff?.name ?? "", buff?.desc ?? "");
        btn_Select.Interactable = true;
    }
}
