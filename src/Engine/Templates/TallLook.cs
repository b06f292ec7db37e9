namespace Hubbub.Engine.Templates;

/// <summary>
/// Keeps how its object looks on the other kind of screen, portrait or landscape, and changes places with it when the screen turns.
/// Templates add it by themselves for attributes that begin with "tall.". What both looks share stays as code has left it.
/// </summary>
public sealed class TallLook : Component
{
    [Wired]
    internal Transform? Placement;

    [Wired]
    internal PlacementParts Differences;

    [Wired]
    internal bool IsShown = true;

    /// <summary>It is there on one kind of screen only.</summary>
    [Wired]
    internal bool ComesAndGoes;

    [Wired]
    internal List<Change> Changes = [];

    [Wired]
    private bool _isTall;

    internal void Fit(bool isTall)
    {
        if (_isTall == isTall)
            return;
        _isTall = isTall;

        var placement = GameObject.Rectangle == null ? new Transform() : new RectTransform();
        placement.CopyPlacement(Transform);
        Transform.CopyPlacement(Placement!, Differences);
        Placement = placement;

        foreach (var change in Changes)
        {
            if (!change.Target.IsAlive() || !TypeSchema.Of(change.Target.GetType()).TryGet(change.Member, out var member))
                continue;
            var value = member.Get(change.Target);
            member.Set!(change.Target, change.Value);
            change.Value = value;
        }

        if (!ComesAndGoes)
            return;
        var wasShown = GameObject.ActiveSelf;
        GameObject.SetActive(IsShown);
        IsShown = wasShown;
    }

    [TemplateData]
    internal sealed class Change
    {
        public Component? Target { get; set; }
        public string Member { get; set; } = "";
        public object? Value { get; set; }
    }
}
