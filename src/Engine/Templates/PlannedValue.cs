using System.Collections;

namespace Hubbub.Engine.Templates;

/// <summary>A value as a plan keeps it, turned into a real one for each object that is built.</summary>
internal abstract class PlannedValue
{
    public abstract object? Make(object?[] parts);
}

/// <summary>The same for all: a number, a text, a shared sprite.</summary>
internal sealed class ConstantValue(object? value) : PlannedValue
{
    public object? Value => value;

    public override object? Make(object?[] parts) => value;
}

/// <summary>Another object or component of the same template.</summary>
internal sealed class PartValue(int part, bool transform) : PlannedValue
{
    public override object? Make(object?[] parts) => transform ? ((GameObject)parts[part]!).Transform : parts[part];
}

/// <summary>An array or list of its own for each object; places left out stay empty.</summary>
internal sealed class ListValue(Type listType, Type itemType, IReadOnlyList<PlannedValue?> items) : PlannedValue
{
    public override object Make(object?[] parts)
    {
        var array = Array.CreateInstance(itemType, items.Count);
        for (var i = 0; i < items.Count; i++)
            if (items[i]?.Make(parts) is { } item)
                array.SetValue(item, i);
        if (listType.IsInstanceOfType(array))
            return array;

        var list = (IList)Activator.CreateInstance(listType)!;
        foreach (var item in array)
            list.Add(item);
        return list;
    }

    /// <summary>What an array or list is made of; null for any other type.</summary>
    public static Type? ItemTypeOf(Type type) =>
        type.IsSZArray ? type.GetElementType()
        : type.IsGenericType
        && type.GetGenericTypeDefinition() is var shape
        && (shape == typeof(List<>) || shape == typeof(IReadOnlyList<>) || shape == typeof(IList<>))
            ? type.GenericTypeArguments[0]
        : null;
}

/// <summary>A piece of a component's set-up that is written as an element of its own.</summary>
internal sealed class DataValue(Type type, IReadOnlyList<(TypeSchema.Member Member, PlannedValue Value)> members) : PlannedValue
{
    public override object Make(object?[] parts)
    {
        var data = Activator.CreateInstance(type)!;
        foreach (var (member, value) in members)
            member.Set!(data, value.Make(parts));
        return data;
    }
}

/// <summary>A text by its key, in the language of the moment.</summary>
internal sealed class TextValue(string key) : PlannedValue
{
    public string Key => key;

    public override object Make(object?[] parts) => Host.Current.Texts[key];
}
