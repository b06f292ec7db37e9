namespace Hubbub.Game.Tests.Core;

/// <summary>Stands in for the central manager and remembers what it was asked to show.</summary>
internal sealed class Front : EventPublisher, IGameFront
{
    public bool IsLoading { get; private set; }
    public List<string> Alerts { get; } = [];

    public void ShowLoading() => IsLoading = true;

    public bool HandleCommonStatus(int status, string? message, bool showAsCenterLabel, Action<int>? alertCallback) =>
        StatusCode.IsSuccess(status);

    public void HideLoading() => IsLoading = false;

    public void ShowAlert(string text) => Alerts.Add(text);

    public void ShowAlertAndRestart(string text) => Alerts.Add(text);
}
