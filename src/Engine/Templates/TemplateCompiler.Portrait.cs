/*
 * Plans what changes on upright screens, written as attributes with the prefix 'portrait.'.
 * TakeUprightPlacement builds a second rectangle, and KeepUpright stores member values on the node
 * as PortraitLook entries. PlanPortrait then turns whatever the node has gathered into one
 * additional PortraitLook component, so it has to run after the other two have filled the node.
 */
namespace Hubbub.Engine.Templates;

// What is said for upright screens only, like portrait.anchor="bottom-stretch" and portrait.style="sheet".
internal sealed partial class TemplateCompiler
{
    private const string Portrait = "portrait.";

    /// <summary>The placement with what differs on upright screens; null when nothing does.</summary>
    private RectTransform? TakeUprightPlacement(SettingList settings)
    {
        // Starts from the plain placement, copied and not taken, so that an upright screen
        // inherits what it does not change: width="200" height="40" portrait.width="300" gives 300
        // by 40.
        var upright = new SettingList(RectanglePlacement.Length);
        foreach (var setting in settings.Rest)
            if (RectanglePlacement.Contains(setting.Name, StringComparer.OrdinalIgnoreCase))
                upright.Set(setting);
        var differs = false;
        foreach (var name in RectanglePlacement)
            if (settings.Take(Portrait + name) is { } setting)
            {
                // Renamed without the prefix, because TakeRectangle asks for plain names. It is
                // set after the plain value in order to replace it.
                upright.Set(setting with { Name = name });
                differs = true;
            }
        return differs ? TakeRectangle(upright) : null;
    }

    private static bool IsUpright(in Setting setting) => setting.Name.StartsWith(Portrait, StringComparison.OrdinalIgnoreCase);

    /// <summary>Keeps the value that a member has on upright screens.</summary>
    private void KeepUpright(ComponentNode component, in Setting setting)
    {
        // The schema knows only plain names: 'portrait.style' is looked up as 'style'. The errors
        // below keep the full name, as the layout has it.
        var plain = setting with { Name = setting.Name[Portrait.Length..] };
        if (!component.Schema.TryGet(plain.Name, out var member)) Unknown(setting, component.Type.Name, Names(component).Select(name => Portrait + name));
        else if (member.Set == null) Error(setting, $"{setting.Name}: a signal calls the same operation on every screen");
        else if (ValueOf(member.Type, plain) is { } value)
            (component.Node.Upright ??= []).Add(new DataValue(typeof(PortraitLook.Entry),
            [
                (MemberOf<PortraitLook.Entry>(nameof(PortraitLook.Entry.Target)), new PartValue(component.Part, transform: false)),
                (MemberOf<PortraitLook.Entry>(nameof(PortraitLook.Entry.Member)), new ConstantValue(member.Name)),
                (MemberOf<PortraitLook.Entry>(nameof(PortraitLook.Entry.Value)), value),
            ]));
    }

    private ComponentPlan? PlanPortrait(ObjectNode node)
    {
        // Leaves before a part number is used up, so objects without upright settings cost
        // nothing.
        if (node is { Upright: null, UprightPlacement: null, UprightActive: null }) return null;
        // The number ties the assignments below to the returned plan. It must be drawn before
        // ReportUnfilled sizes its table by _partCount.
        var part = _partCount++;
        if (node.Upright is { } entries)
            Assign(nameof(PortraitLook.Entries), new ListValue(typeof(List<PortraitLook.Entry>), typeof(PortraitLook.Entry), entries));
        if (node.UprightPlacement is { } placement) Assign(nameof(PortraitLook.Placement), new ConstantValue(placement));
        // Only null means that nothing was said; a value of false is still assigned.
        if (node.UprightActive is { } active) Assign(nameof(PortraitLook.Active), new ConstantValue(active));
        return new ComponentPlan(part, typeof(PortraitLook), true);

        void Assign(string name, PlannedValue value) => _assignments.Add(new Assignment(part, MemberOf<PortraitLook>(name), value, default));
    }

    /// <summary>
    /// Throws for an unknown name, since the names come from nameof here and not from a layout.
    /// </summary>
    private static TypeSchema.Member MemberOf<T>(string name) =>
        TypeSchema.Of(typeof(T)).TryGet(name, out var found) ? found : throw new MissingMemberException(typeof(T).Name, name);
}
