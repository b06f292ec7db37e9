namespace Hubbub.Game.Session;

// What the player reads of a server's answer.
public sealed partial class GameManager
{
    private const int ShopTabForSouls = 4;

    /// <summary>Shows the server's message, if there is one, and says whether the request was a success.</summary>
    /// <param name="showAnotherAlert">Makes no difference: alerts always stack.</param>
    /// <param name="alertCallback">Gets the status when the player has read it.</param>
    public bool HandleCommonStatus(
        int status,
        string? message,
        bool showAnotherAlert = true,
        bool showAsCenterLabel = false,
        Action<int>? alertCallback = null
    )
    {
        if (!string.IsNullOrEmpty(message))
            ShowStatus(status, message, showAsCenterLabel, alertCallback);
        return StatusCode.IsSuccess(status);
    }

    public bool HandleCommonStatus<T>(T result, bool showAnotherAlert = true)
        where T : IReply => HandleCommonStatus(result.status, result.message, showAnotherAlert);

    bool IGameFront.HandleCommonStatus(int status, string? message, bool showAsCenterLabel, Action<int>? alertCallback) =>
        HandleCommonStatus(status, message, showAsCenterLabel: showAsCenterLabel, alertCallback: alertCallback);

    private void ShowStatus(int status, string message, bool showAsCenterLabel, Action<int>? alertCallback)
    {
        if (showAsCenterLabel)
            ShowPopup<Popup_CenterLabel>().Initialize(message, GlobalData.RedText);
        else if (ShortageText(status) is { } question && Scenes.IsInLobby)
            SpawnPopup_Alert(Popup_Alert.Type.YES_NO, LocalizerUtility.L(question), answer =>
            {
                alertCallback?.Invoke(status);
                if (answer == 1)
                    FillUp(status);
            });
        else if (status != StatusCode.SUCCESS_NOTHING)
            SpawnPopup_Alert(Popup_Alert.Type.OK, message, _ => alertCallback?.Invoke(status));
    }

    /// <summary>In the lobby the player can do something about a lack of money.</summary>
    private static string? ShortageText(int status) =>
        status switch
        {
            StatusCode.NOT_ENOUGH_CASH_MONEY => "-2_Extended",
            StatusCode.NOT_ENOUGH_SUMMER_COIN => "-13_Extended",
            StatusCode.NOT_ENOUGH_HALLOWEEN_COIN => "-14_Extended",
            StatusCode.NOT_ENOUGH_BLACKDAY_COIN => "-15_Extended",
            _ => null,
        };

    private void FillUp(int status)
    {
        HideAllPopups<UIPopup_Base>();
        foreach (var popup in Host.Current.Objects.FindAll<UIPopup>().Where(static popup => ((IKeyLayer)popup).TakesKeys))
            popup.Hide(null);
        if (status == StatusCode.NOT_ENOUGH_CASH_MONEY)
            DispatchEvent(GameEventType.SHOW_SHOP, ShopTabForSouls);
    }
}
