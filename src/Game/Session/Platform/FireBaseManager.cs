namespace Hubbub.Game.Session;

/// <summary>Starts analytics, crash reports and push messages, and hands the device's push token to the world server.</summary>
public sealed class FireBaseManager : ServiceComponent<FireBaseManager>
{
    /// <summary>The services call from threads of their own.</summary>
    private readonly Dispatcher _dispatcher = Host.Current.Dispatcher;

    /// <summary>None until the services are ready; nothing is reported before.</summary>
    public IAnalytics? app { get; private set; }

    public bool isInit { get; private set; }

    /// <summary>The last one that came; none before the first.</summary>
    public string? _pushToken { get; private set; }

    /// <summary>A token that comes before the sign-in goes out with that.</summary>
    public void OnTokenReceived(object? sender, string token) =>
        _dispatcher.Post(() =>
        {
            Debug.Log("Received a registration token.");
            _pushToken = token;
            if (token != "" && WorldClient.Get().connected && EdgeClient.Get().connected)
                GameManager.Get().HandlePushToken(token);
        });

    public void OnMessageReceived(object? sender, string from) => _dispatcher.Post(() => Log.Info("Received a new message from: " + from));

    protected override void OnStart()
    {
        if (!isInit && OutsideServices.AppServices is { } services)
            services.CheckDependencies(fault => _dispatcher.Post(() => Begin(services, fault)));
    }

    private void Begin(IAppServices services, string? fault)
    {
        if (fault != null)
        {
            Log.Error($"The services for reports and push messages cannot start: {fault}");
            return;
        }
        app = services.Analytics;
        services.ReportUncaughtExceptionsAsFatal();
        services.TokenReceived += OnTokenReceived;
        services.MessageReceived += OnMessageReceived;
        isInit = true;
    }
}
