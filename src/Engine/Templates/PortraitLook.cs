namespace Hubbub.Engine.Templates;

/// <summary>What is different about an object while the screen is higher than wide. Templates add it by themselves.</summary>
public sealed class PortraitLook : Component
{
    [Wired] internal List<Entry> Entries = [];

    /// <summary>A rectangle that never lived: only its values count.</summary>
    [Wired] internal RectTransform? Placement;

    [Wired] internal bool? Active;
    [Wired] internal bool IsUpright;

    /// <summary>Changes places with what is shown when the screen was turned. So each side keeps what code has changed on it.</summary>
    internal void Refresh()
    {
        var screen = Host.Current.Display.Size;
        if (screen.IsEmpty || IsUpright == screen.Height > screen.Width) return;
        IsUpright = !IsUpright;
        foreach (var entry in Entries)
        {
            if (!entry.Target.IsAlive() || !TypeSchema.Of(entry.Target.GetType()).TryGet(entry.Member, out var member)) continue;
            var shown = member.Get(entry.Target);
            member.Set!(entry.Target, entry.Value);
            entry.Value = shown;
        }
        if (Placement is { } placement)
        {
            Placement = new RectTransform();
            Placement.CopyPlacement(Transform);
            Transform.CopyPlacement(placement);
        }
        if (Active is { } active)
        {
            Active = GameObject.ActiveSelf;
            GameObject.SetActive(active);
        }
    }

    [TemplateData]
    internal sealed class Entry
    {
        public Component? Target { get; set; }
        public string Member { get; set; } = "";
        public object? Value { get; set; }
    }
}
