using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Session;

/// <summary>Lies on the picture behind a name and holds the one in its middle.</summary>
[Rectangle]
public sealed class Nametag : Component
{
    public Image imgCenter = null!;

    /// <summary>The room that the plate gives a name without a picture; none before the first one.</summary>
    internal Edges? PlainPadding;
}
