using System.Collections.Concurrent;
using System.Reflection;

namespace Hubbub.Engine.Objects;

/// <summary>Lets templates set a non-public field, and copies carry it over.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class WiredAttribute : Attribute;

/// <summary>Keeps a public member out of templates and copies: it belongs to the running object.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class RuntimeStateAttribute : Attribute;

/// <summary>Marks a plain class that is part of a component's set-up: written inside it in a template, and copied with it.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class TemplateDataAttribute : Attribute
{
    /// <summary>It never changes, so copies of the component use the same one.</summary>
    public bool IsShared { get; init; }
}

/// <summary>
/// A component of the user interface: templates give its object a <see cref="RectTransform"/>. Derived types are ones, too.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class RectangleAttribute : Attribute;

/// <summary>
/// What a template may say about a type, and so what a copy takes over: public fields, public properties that can be read and set,
/// signals, and fields marked <see cref="WiredAttribute"/>. Names are compared without case.
/// </summary>
public sealed class TypeSchema
{
    private static readonly ConcurrentDictionary<Type, TypeSchema> Known = new();

    private readonly Dictionary<string, Member> _byName = new(StringComparer.OrdinalIgnoreCase);

    private TypeSchema(Type type)
    {
        // Base types first, so that a copy sets what a base needs before what builds on it.
        var line = new Stack<Type>();
        for (var at = type; at != null && at != typeof(Component) && at != typeof(Transform) && at != typeof(object); at = at.BaseType)
            line.Push(at);
        foreach (var declaring in line)
        {
            const BindingFlags own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
            foreach (var field in declaring.GetFields(own))
                if ((field.IsPublic || field.IsDefined(typeof(WiredAttribute))) && !field.IsInitOnly)
                    Add(field, new Member(field.Name, field.FieldType, field.GetValue, field.SetValue, IsRequired(field)));
            foreach (var property in declaring.GetProperties(own))
                if (property.GetMethod is { IsPublic: true } getter && property.GetIndexParameters().Length == 0)
                {
                    var isSignal = property.PropertyType.IsAssignableTo(typeof(SignalBase));
                    if (isSignal || property.SetMethod is { IsPublic: true })
                        Add(
                            property,
                            new Member(property.Name, property.PropertyType, property.GetValue, isSignal ? null : property.SetValue)
                        );
                }
        }
        Members = [.. _byName.Values];
        IsRectangle = type.IsDefined(typeof(RectangleAttribute), inherit: true);
    }

    public IReadOnlyList<Member> Members { get; }

    /// <summary>See <see cref="RectangleAttribute"/>.</summary>
    public bool IsRectangle { get; }

    public static TypeSchema Of(Type type) => Known.GetOrAdd(type, static t => new TypeSchema(t));

    public bool TryGet(string name, [NotNullWhen(true)] out Member? member) => _byName.TryGetValue(name, out member);

    private void Add(MemberInfo info, Member member)
    {
        if (info.IsDefined(typeof(RuntimeStateAttribute)))
            _byName.Remove(member.Name);
        else
            _byName[member.Name] = member;
    }

    /// <summary>A field for another object whose type does not allow null: code relies on the template to fill it.</summary>
    private static bool IsRequired(FieldInfo field) =>
        field.FieldType.IsAssignableTo(typeof(EngineObject))
        && new NullabilityInfoContext().Create(field).WriteState == NullabilityState.NotNull;

    /// <param name="Set">None for a signal, which is listened to instead.</param>
    /// <param name="IsRequired">A template that leaves it out is wrong.</param>
    public sealed record Member(string Name, Type Type, Func<object?, object?> Get, Action<object?, object?>? Set, bool IsRequired = false);
}
