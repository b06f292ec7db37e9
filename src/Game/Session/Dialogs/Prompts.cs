namespace Hubbub.Game.Session;

/// <summary>The alerts that many screens show.</summary>
internal static class Prompts
{
    private const int LongestSecret = 255;

    /// <summary>Whether others may read this; otherwise the player is told.</summary>
    public static bool IsClean(string text)
    {
        if (!BadWordFilter.ContainsBadWord(text) && !Profanity.Contains(text))
            return true;
        GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L("AlertContainsBadWord"));
        return false;
    }

    /// <summary>Says that the server does not answer.</summary>
    public static void ShowNoAnswer() => GameManager.Get().ShowAlert(LocalizerUtility.L("AlertLoginFailed"));

    /// <summary>
    /// The same for a request without a cover, as long as the window is open that asked: meanwhile the player may be in a match.
    /// </summary>
    /// <param name="loading">What that window shows while it waits; none for a request of no window.</param>
    public static Action<Message?> TellIfSilentIn(GameObject? loading) =>
        result =>
        {
            if (result == null && (loading is null || loading.IsAlive && loading.Transform.Parent?.GameObject.ActiveInHierarchy != false))
                ShowNoAnswer();
        };

    /// <summary>Says why a request was refused; without a reason it counts as no answer.</summary>
    public static void TellOfRefusal(IReply result)
    {
        if (result.message != "")
            GameManager.Get().HandleCommonStatus(result);
        else
            ShowNoAnswer();
    }

    /// <summary>Goes on when the player says yes.</summary>
    public static void Confirm(string question, Action onYes) => Ask(question, onYes);

    /// <summary>The same for what cannot be undone: no is the answer that Return gives.</summary>
    public static void ConfirmForGood(string question, Action onYes) => Ask(question, onYes).PreferNo();

    /// <summary>Asks for a room's password. The dialog stays until the player is in the room: a wrong letter is soon mended.</summary>
    public static void AskForSecret(string roomName, Action<string> join)
    {
        var dialog = GameManager.Get().ShowPopup<Popup_Input>();
        dialog.Initialize(
            LocalizerUtility.L("Room_Secret_F", roomName),
            "",
            secret =>
            {
                join(secret);
                dialog.input.FocusAnew();
                return false;
            },
            LongestSecret,
            setFocus: true
        );
        dialog.placeholder = LocalizerUtility.L("Popup_CreateRoom_Secret");
        dialog.isForRoom = true;
    }

    private static Popup_Alert Ask(string question, Action onYes)
    {
        var alert = GameManager
            .Get()
            .SpawnPopup_Alert(Popup_Alert.Type.YES_NO, question, answer =>
            {
                if (answer == 1)
                    onYes();
            });
        alert.IsSecondThought = true;
        return alert;
    }
}
