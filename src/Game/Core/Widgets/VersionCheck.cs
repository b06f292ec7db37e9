using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Core;

/// <summary>Shows the client's version on the text of its object, for whoever reports a fault.</summary>
[Rectangle]
public sealed class VersionCheck : Component
{
    protected override void OnStart()
    {
        if (GetComponent<Text>() is { } text)
            text.Text = "V" + CurrentBundleVersion.version;
    }
}
