namespace Hubbub.Game.Matches;

/// <summary>
/// Who speaks in a match stands below its buttons and the chat. PvE has no chat: there it would only cover the fight on an upright screen.
/// Beside the result there are no buttons, but figures below.
/// </summary>
public sealed class BriefingPlace : Component
{
    public Transform belowChat = null!,
        withoutChat = null!,
        besideResult = null!;

    protected override void OnUpdate()
    {
        var place =
            Popup_GameResult.Open != null ? besideResult
            : Scene_Game.Get()?.room.isPVEMode == true ? withoutChat
            : belowChat;
        if (Transform.Parent != place)
            Transform.SetParent(place, keepWorldPlacement: false);
    }
}
