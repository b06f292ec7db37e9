namespace Hubbub.LocalServer.Matches;

/// <summary>
/// A side that has been ahead for long gets careless, until the other one has caught up. So the lead changes, and most matches are open to
/// the end.
/// </summary>
internal sealed class Pride
{
    private const float Most = 0.4f,
        PerSecond = 0.016f;

    private float _ofHumans;

    /// <summary>Called once a second.</summary>
    public void Note(int leadOfHumans) => _ofHumans = Math.Clamp(_ofHumans + PerSecond * Math.Sign(leadOfHumans), -Most, Most);

    /// <summary>That of the side which is less so is below 0.</summary>
    public float Of(int team) => team == Rules.Humans ? _ofHumans : -_ofHumans;
}
