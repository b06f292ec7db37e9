/*
 * Looks by reflection through the components of a host for number fields that have become NaN, and
 * names each as "Type.Field". Find reads the values anew on each enumeration, while FieldsOf
 * remembers which fields of a type are worth reading.
 */
using System.Numerics;
using System.Reflection;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Objects;

namespace Hubbub.Monkey;

/// <summary>What the game keeps from frame to frame and is no number any more, such as a speed after a division by nothing.</summary>
internal static class LostNumbers
{
    /// <summary>They hold NaN until they are first set.</summary>
    private static readonly Type[] Unset = [typeof(TextTimeLeft), typeof(GroundContact)];

    /// <summary>
    /// Filled on demand, so that reflection lists the fields of a type once. Types without anything
    /// to check are kept with an empty array.
    /// </summary>
    private static readonly Dictionary<Type, FieldInfo[]> Fields = [];

    public static IEnumerable<string> Find(Host host) =>
        from part in host.Objects.FindAll<Component>()
        from field in FieldsOf(part.GetType())
        where IsLost(field.GetValue(part))
        select $"{part.GetType().Name}.{field.Name}";

    private static FieldInfo[] FieldsOf(Type type)
    {
        // Only types from the assembly of GameManager count, without those in Unset.
        if (!Fields.TryGetValue(type, out var fields))
            Fields[type] = fields =
                type.Assembly != typeof(GameManager).Assembly || Unset.Contains(type)
                    ? []
                    : Array.FindAll(type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic), static field =>
                        IsNumber(field.FieldType)
                    );
        return fields;
    }

    /// <summary>
    /// Must name the same types as IsLost, which takes any other for sound.
    /// </summary>
    private static bool IsNumber(Type type) =>
        type == typeof(float) || type == typeof(double) || type == typeof(Vector2) || type == typeof(Vector3);

    /// <summary>
    /// One NaN makes the whole sum NaN, so (1, NaN) is lost. Infinity alone is not: 0f / 0f is
    /// found, 1f / 0f is not.
    /// </summary>
    private static bool IsLost(object? value) =>
        value switch
        {
            float number => float.IsNaN(number),
            double number => double.IsNaN(number),
            Vector2 place => float.IsNaN(place.X + place.Y),
            Vector3 place => float.IsNaN(place.X + place.Y + place.Z),
            _ => false,
        };
}
