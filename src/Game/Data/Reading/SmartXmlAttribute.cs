using System.Globalization;

namespace Hubbub.Game.Data;

/// <summary>Tells tools which child a member is written as, and what it is without one. Filling a row does not look at it.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class SmartXmlAttribute : Attribute
{
    public string? childName { get; set; }
    public object? defaultValue { get; set; }

    /// <summary>The default as that type; none when it cannot be made one.</summary>
    public object? GetValue(Type type)
    {
        if (defaultValue == null || type.IsInstanceOfType(defaultValue))
            return defaultValue;
        try
        {
            return Convert.ChangeType(defaultValue, type, CultureInfo.InvariantCulture);
        }
        catch (Exception exception) when (exception is InvalidCastException || DataNumbers.IsBadText(exception))
        {
            return null;
        }
    }

    public T? GetValue<T>() => GetValue(typeof(T)) is T value ? value : default;
}
