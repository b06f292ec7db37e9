using Hubbub.Engine.Templates;

namespace Hubbub.Game.Session;

// Opening popups of both kinds, the one loading overlay and the one toast.
public sealed partial class GameManager
{
    private Popup_Loading? _loadingAlert;
    private Popup_Toast? _lastToast;
    private string _lastNews = "";

    /// <summary>The loading overlay covers the screen and is not fading out.</summary>
    public bool IsLoadingShown => _loadingAlert.IsAlive() && _loadingAlert.canvasGroup.BlocksPointer;

    private static Template? _loadingPopupPrefab => Host.Current.Templates.Find("Popups/Popup_Loading");

    /// <summary>Opens a popup that is destroyed when it is hidden. Its layout is "Popups/" and the name of its class.</summary>
    public T ShowPopup<T>()
        where T : UIPopup
    {
        var path = "Popups/" + typeof(T).Name;
        return (Host.Current.Templates.Find(path) is { } template ? ShowPopupWithPrefab(template) : null) as T ?? throw NoLayout(path);
    }

    public UIPopup? ShowPopupWithPrefab(Template template) =>
        ShowPopup(template.Create(ParentOfPopup(isLoading: template == _loadingPopupPrefab), active: false));

    /// <summary>Shows a popup that exists already, above the scene's other popups.</summary>
    public UIPopup? ShowPopup(GameObject instance)
    {
        var popup = instance.GetComponent<UIPopup>();
        var parent = ParentOfPopup(isLoading: popup is Popup_Loading);
        if (instance.Transform.Parent != parent)
            instance.Transform.SetParent(parent, keepWorldPlacement: false);
        instance.SetActive(true);
        if (popup is { leavesKeys: true })
            PutUnderDialog(instance);
        if (_lastToast.IsAlive())
            _lastToast.Transform.SetAsLastSibling(); // a toast stays above what opens after it
        return popup;
    }

    /// <summary>It comes unasked, and the player may be busy with a dialog.</summary>
    private static void PutUnderDialog(GameObject popup)
    {
        if (DialogKeys.Get().IsModalOpen)
            popup.Transform.SetAsFirstSibling();
    }

    private Transform? ParentOfPopup(bool isLoading) =>
        (isLoading ? UIPopupController.Get()?.parent : scene.OrNull()?.PopupRoot) ?? scene.OrNull()?.Transform;

    /// <summary>
    /// Opens a pooled popup. Its layout is "Prefabs/Popup/", its <see cref="PopupFolderAttribute"/> and the name of its class.
    /// </summary>
    public T SpawnPopup<T>(Transform? parent)
        where T : UIPopup_Base => Spawn<T>(PopupFolderAttribute.PathOf(typeof(T)), parent);

    public T SpawnPopup_Normal<T>()
        where T : UIPopup_Base
    {
        var popup = SpawnPopup<T>(scene.OrNull()?.PopupRoot);
        if (popup is { blockRaycasts: false, cancelable: false })
            PutUnderDialog(popup.GameObject);
        return popup;
    }

    /// <summary>Opens a pooled popup above all ordinary ones, from the layout in "Prefabs/Popup/System".</summary>
    public T SpawnPopup_System<T>(Transform? parent = null)
        where T : UIPopup_Base => Spawn<T>("System/" + typeof(T).Name, parent ?? scene.OrNull()?.SystemRoot);

    private static T Spawn<T>(string name, Transform? parent)
        where T : UIPopup_Base =>
        ObjectPoolManager.LoadGameObject("Popup/" + name, parent)?.GetComponent<T>() ?? throw NoLayout("Prefabs/Popup/" + name);

    private static InvalidOperationException NoLayout(string path) =>
        new($"The popup's layout '{path}' is missing, or is another popup's.");

    /// <summary>Asks or tells the player something. The callback gets 1 for OK and yes, 0 for no.</summary>
    public Popup_Alert SpawnPopup_Alert(Popup_Alert.Type type, string text, Action<int>? callback = null, Transform? parent = null)
    {
        var alert = SpawnPopup_System<Popup_Alert>(parent);
        alert.Initialize(type, text, callback);
        return alert;
    }

    /// <summary>
    /// Tells the player of a failure that leaves no way to stay. Escape skips an alert's answer, so the way on hangs on its closing.
    /// </summary>
    public Popup_Alert AlertThen(string text, Action wayOn, Transform? parent = null)
    {
        var alert = SpawnPopup_Alert(Popup_Alert.Type.OK, text, null, parent);
        alert.AddCallback_Hide(_ => wayOn());
        return alert;
    }

    /// <summary>Lets the player delete the account.</summary>
    /// <param name="callback">Gets 0 when the popup closes.</param>
    public Popup_Withdrawal SpawnPopup_Withdrawal(string text, Action<int>? callback = null, Transform? parent = null)
    {
        var popup = SpawnPopup_System<Popup_Withdrawal>(parent);
        popup.Initialize(text, callback);
        return popup;
    }

    /// <summary>Covers the screen until <see cref="HideLoading"/>; asked for again, it just stays.</summary>
    public UIPopup? ShowLoading()
    {
        if (_loadingAlert.IsAlive())
            return ShowLoading_F();
        var overlay = ShowLoading_F();
        _loadingAlert?.Loading_Samll();
        return overlay;
    }

    /// <summary>The same with the large picture and a tip.</summary>
    public UIPopup? ShowLoading_F()
    {
        if (_loadingAlert.IsAlive())
            _loadingAlert.Reset();
        else
            _loadingAlert = ShowPopup<Popup_Loading>();
        return _loadingAlert;
    }

    void IGameFront.ShowLoading() => ShowLoading();

    /// <summary>Tells the player something, once: several requests of one window may all get no answer.</summary>
    public void ShowAlert(string text)
    {
        if (!IsAlertOpen(text))
            SpawnPopup_Alert(Popup_Alert.Type.OK, text);
        _lastNews = text;
    }

    /// <summary>Puts the last such alert before a text while it is open: why the server closes, or that a purchase got no answer.</summary>
    public string AddUnreadNews(string text) => !text.StartsWith(_lastNews) && IsAlertOpen(_lastNews) ? $"{_lastNews}\n{text}" : text;

    private static bool IsAlertOpen(string text) => Host.Current.Objects.FindAll<Popup_Alert>().Exists(open => open.txtDesc.Text == text);

    void IGameFront.ShowAlertAndRestart(string text) => AlertThen(text, () => scene.OrNull()?.GoScene(Scenes.Login, forced: true));

    /// <summary>Says what the player waits for, for as long as the screen is covered.</summary>
    public void ExplainLoading(string reason)
    {
        if (_loadingAlert.IsAlive())
            _loadingAlert.Explain(reason);
    }

    public void HideLoading()
    {
        if (_loadingAlert.IsAlive())
            _loadingAlert.Hide(() => _loadingAlert = null);
    }

    /// <param name="progress">From 0 to 1.</param>
    public void SetLoadingProgress(float progress)
    {
        if (_loadingAlert.IsAlive())
            _loadingAlert.ShowProgress(progress);
    }

    /// <summary>
    /// Tells the player something in passing. In a match that is at the left, since the goal stands at the top, unless a window covers it.
    /// </summary>
    /// <param name="isUnasked">It has nothing to do with that window, which may close at any time.</param>
    public void ShowToast(string text, bool isUnasked = false)
    {
        if (_lastToast.IsAlive())
            _lastToast.HideAnimated();
        _lastToast = scene.OrNull()?.isMatch == true && (isUnasked || !isPopupOpening) ? Popup_Toast.ShowAside() : ShowPopup<Popup_Toast>();
        _lastToast.Initialize(text);
        _lastToast.Transform.SetParent(scene.OrNull()?.ToastRoot, keepWorldPlacement: false); // or a prize that opens now would cover it
        _lastToast.Transform.SetAsLastSibling();
    }

    /// <summary>Shows a line in the middle of a match. Outside a match it does nothing.</summary>
    public void ShowCenterLabel(string text, Color? color = null) =>
        (scene.OrNull() as ICenterLabelScene)?.ShowCenterLabel(text, color ?? Color.White);
}

/// <summary>A scene that has a centre label of its own.</summary>
public interface ICenterLabelScene
{
    void ShowCenterLabel(string text, Color color);
}
