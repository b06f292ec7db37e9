using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Core;

/// <summary>Shows the client's version, for reports of faults. The first one stays through all scenes; later ones go at once.</summary>
public sealed class VersionCheck : Component
{
    private static readonly HostLocal<VersionCheck?> First = new();

    public Text Tx_version = null!;

    public static VersionCheck? instance => First.Value.OrNull();

    protected override void OnCreate()
    {
        Tx_version.Text = "V" + CurrentBundleVersion.version;
        if (instance != null)
        {
            GameObject.Destroy();
            return;
        }
        First.Value = this;
        Host.Current.Scenes.Keep(GameObject);
    }
}
