namespace Hubbub.Game.Session;

/// <summary>Holds the place above all scenes where the loading overlay goes. A newer one replaces the older.</summary>
public sealed class UIPopupController : Component
{
    private static readonly HostLocal<UIPopupController?> _singleton = new();

    public Transform? parent;

    public static UIPopupController? Get() => _singleton.Value.OrNull();

    protected override void OnCreate()
    {
        Get()?.GameObject.DestroyNow();
        _singleton.Value = this;
        Host.Current.Scenes.Keep(GameObject);
    }
}
