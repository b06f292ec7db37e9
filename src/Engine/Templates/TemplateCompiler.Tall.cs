/*
 * Works out what an element looks like on a portrait screen and how that differs from its ordinary
 * look. AddObject calls TakeTall while the object tree grows; it splits the attributes into
 * placement, active flag and component settings. Compile calls AssignTall once the tree is
 * complete, and PlanObject then turns the collected changes into a TallLook component.
 */
namespace Hubbub.Engine.Templates;

// Attributes that begin with "tall.": what is different on a portrait screen.
internal sealed partial class TemplateCompiler
{
    /// <param name="all">Everything that holds on a portrait screen, but for what styles say.</param>
    private TallNode TakeTall(ObjectNode node, Type? type, SettingList all)
    {
        var settings = type == null ? all : WithStyles(type, all);
        var isActive = TakeFlag(settings, "active");
        var placement = TakePlacement(settings, node.IsRectangle);
        // Take is repeated until it gives null, since one name can be there more than once. What
        // stays in Rest is for the component to answer for.
        foreach (var name in ObjectAttributes)
            while (settings.Take(name) != null) { }
        return new TallNode(placement, isActive, type == null ? null : node.Components[0], settings.Rest);
    }

    private void AssignTall(ObjectNode node)
    {
        if (node.Tall is not { } tall)
            return;
        // A setting that the component already has needs no change, so only differences are kept.
        foreach (var setting in tall.Settings)
            if (tall.Component is not { } component)
                Unknown(setting, TemplateWords.Object, node.IsRectangle ? RectanglePlacement : WorldPlacement);
            else if (!component.Settings.Contains(setting) && ChangeOf(component, setting) is { } change)
                tall.Changes.Add(change);
    }

    private DataValue? ChangeOf(ComponentNode component, in Setting setting)
    {
        if (!component.Schema.TryGet(setting.Name, out var member))
            Unknown(setting, component.Type.Name, Names(component));
        else if (member.Set == null || member.Type == typeof(string) && setting.Text.StartsWith('@'))
            Error(setting, $"{setting.Name} is the same on every screen; write a second element with active='false' tall.active='true'");
        else if (ValueOf(member.Type, setting) is { } value)
            return new DataValue(
                typeof(TallLook.Change),
                Members<TallLook.Change>(
                    (nameof(TallLook.Change.Target), new PartValue(component.Part, transform: false)),
                    (nameof(TallLook.Change.Member), new ConstantValue(member.Name)),
                    (nameof(TallLook.Change.Value), value)
                )
            );
        return null;
    }
}
