using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>
/// Who speaks in a match stands below its buttons and the chat. PvE has no chat: there it would only cover the fight on an upright screen.
/// Beside the result there are no buttons, but figures below.
/// </summary>
public sealed class BriefingPlace : Component
{
    public Transform belowChat = null!,
        withoutChat = null!;

    /// <summary>Fades in with the result.</summary>
    public CanvasGroup besideResult = null!;

    protected override void OnEnable() => Settle(); // or it would stand elsewhere for a moment

    protected override void OnUpdate() => Settle();

    private void Settle()
    {
        var result = Popup_GameResult.Open;
        besideResult.Alpha = result?.canvasGroup.Alpha ?? 1;
        var place =
            result != null ? besideResult.Transform
            : Scene_Game.Get()?.room.isPVEMode == true ? withoutChat
            : belowChat;
        if (Transform.Parent != place)
            Transform.SetParent(place, keepWorldPlacement: false);
    }
}
