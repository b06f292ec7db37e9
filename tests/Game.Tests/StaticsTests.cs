/*
 * Searches the game assembly by reflection for static fields that can change, and fails with one
 * line for each.
 */
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Hubbub.Game.Tests;

public class StaticsTests
{
    /// <summary>
    /// These are open definitions because fields are compared by GetGenericTypeDefinition, so
    /// List&lt;int&gt; and List&lt;string&gt; both match.
    /// </summary>
    private static readonly Type[] Changeable =
    [
        typeof(List<>),
        typeof(Dictionary<,>),
        typeof(HashSet<>),
        typeof(Queue<>),
        typeof(Stack<>),
    ];

    /// <summary>Two clients live in one process: what the game keeps in a static belongs into a HostLocal.</summary>
    [Fact]
    public void TheGameKeepsNoStateInPlainStatics()
    {
        // Constants are skipped. A writable static is reported whatever its type, a readonly one
        // only if its type is in Changeable: a readonly Dictionary<int, string> is found, a
        // readonly HostLocal<T> is not.
        var found =
            from type in Assembly.Load("Hubbub.Game").GetTypes()
            where !type.IsDefined(typeof(CompilerGeneratedAttribute)) && !type.Name.StartsWith('<')
            from field in type.GetFields(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
            where !field.IsLiteral && !field.IsDefined(typeof(CompilerGeneratedAttribute)) && !field.Name.StartsWith('<')
            where !field.IsInitOnly || field.FieldType.IsGenericType && Changeable.Contains(field.FieldType.GetGenericTypeDefinition())
            select $"{type.FullName}.{field.Name}: make it a static readonly HostLocal<T>, or an immutable or frozen collection.";

        Assert.Empty(found);
    }
}
