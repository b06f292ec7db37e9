namespace Hubbub.Game.Core;

/// <summary>The version that this client tells servers: what it understands of their messages and content.</summary>
public static class CurrentBundleVersion
{
    public static readonly string version = typeof(CurrentBundleVersion).Assembly.GetName().Version!.ToString(3);
}
