using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>A line of the feed.</summary>
[Rectangle]
public sealed class FeedRow : Component
{
    public Text text = null!;
}

/// <summary>Who struck whom down.</summary>
[Rectangle]
public sealed class KillRow : Component
{
    public Text attacker = null!;
    public Text target = null!;

    /// <summary>How: the attacker is a zombie, or not.</summary>
    public GameObject bite = null!,
        hit = null!;
}
