/*
 * Carries a plugin of a user-made game as a name, an unload flag and a list of settings, each a
 * pair of texts.
 */
namespace network;

/// <summary>Nothing lists plugins so far.</summary>
[Message]
public sealed partial class TGamePlugin
{
    [Field(1)]
    public partial string name { get; set; }

    [Field(2)]
    public partial bool unload { get; set; }

    [Field(3)]
    public partial List<TGamePluginArgument> args { get; }
}

[Message]
public sealed partial class TGamePluginArgument
{
    [Field(1)]
    public partial string key { get; set; }

    [Field(2)]
    public partial string value { get; set; }
}
