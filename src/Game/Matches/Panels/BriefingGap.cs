using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>Keeps as much room free in its column as a speaker takes up there. On an upright screen speakers have another place.</summary>
[Rectangle]
public sealed class BriefingGap : Component
{
    protected override void OnUpdate()
    {
        var briefing = Host.Current.Interface.IsTall ? null : GameManager.Get().GetPopup<Popup_Briefing>();
        var height = briefing == null ? 0 : ((RectTransform)briefing.text.Transform.Parent!).Size.Y;
        var area = GameObject.Rectangle!;
        if (area.SizeDelta.Y != height)
            area.SizeDelta = area.SizeDelta with { Y = height };
    }
}
