/*
 * Answers which types of an assembly depend on which others, and which methods call a given one,
 * by reading metadata and raw IL. Within gathers the types that a type names in its base,
 * interfaces, members and method bodies, strips them to plain definitions with Unfold, keeps those
 * of the same assembly and lifts both sides to the outermost type. CallersOf needs only the walk
 * through the IL in MembersInBody. Both queries are lazy, so each enumeration scans the assembly
 * again.
 */
using System.Reflection;
using System.Reflection.Emit;

namespace Hubbub.Testing;

/// <summary>Reads from compiled code which types a type uses.</summary>
public static class TypeUses
{
    /// <summary>
    /// DeclaredOnly leaves inherited members out, so a use counts for the type that declares it and
    /// not for its subclasses.
    /// </summary>
    private const BindingFlags Declared =
        BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance | BindingFlags.Static | BindingFlags.DeclaredOnly;

    /// <summary>
    /// Keys are signed: a two-byte opcode begins with 0xFE, so ceq, 0xFE01, is found under -511.
    /// </summary>
    private static readonly Dictionary<short, OperandType> Operands = typeof(OpCodes)
        .GetFields()
        .Select(field => (OpCode)field.GetValue(null)!)
        .ToDictionary(code => code.Value, code => code.OperandType);

    /// <summary>Every pair of a user and what it uses. Nested types and closures count for the type around them.</summary>
    public static IEnumerable<(Type User, Type Used)> Within(Assembly assembly) =>
        (
            from type in assembly.GetTypes()
            from used in Named(type).SelectMany(Unfold)
            where used.Assembly == assembly
            select (Outermost(type), Outermost(used))
        ).Distinct();

    /// <summary>Every method that calls one of those, closures and iterators included.</summary>
    public static IEnumerable<MethodBase> CallersOf(Assembly assembly, Predicate<MethodBase> isMeant) =>
        from type in assembly.GetTypes()
        from method in type.GetMembers(Declared).OfType<MethodBase>()
        where MembersInBody(method).OfType<MethodBase>().Any(used => isMeant(used))
        select method;

    /// <summary>
    /// A closure and the type around it become one here, so Within also yields pairs of a type with
    /// itself.
    /// </summary>
    public static Type Outermost(Type type) => type.DeclaringType is { } outer ? Outermost(outer) : type;

    /// <summary>
    /// Dictionary&lt;string, Foo[]&gt; becomes Dictionary&lt;,&gt;, string and Foo. Null comes from
    /// the missing base of an interface or of object.
    /// </summary>
    private static IEnumerable<Type> Unfold(Type? type) =>
        type switch
        {
            null or { IsGenericParameter: true } or { IsFunctionPointer: true } => [],
            { HasElementType: true } => Unfold(type.GetElementType()),
            { IsConstructedGenericType: true } => [type.GetGenericTypeDefinition(), .. type.GenericTypeArguments.SelectMany(Unfold)],
            _ => [type],
        };

    private static IEnumerable<Type?> Named(Type type) =>
        [
            type.BaseType,
            .. type.GetInterfaces(),
            .. type.GetMembers(Declared).SelectMany(Named),
            .. type.GetMembers(Declared).OfType<MethodBase>().SelectMany(MembersInBody).SelectMany(Named),
        ];

    /// <summary>
    /// Properties and events give nothing themselves, because their accessors are listed as methods
    /// and carry the same types.
    /// </summary>
    private static IEnumerable<Type?> Named(MemberInfo member) =>
        member switch
        {
            Type type => [type],
            FieldInfo field => [field.DeclaringType, field.FieldType],
            MethodInfo method => [method.DeclaringType, method.ReturnType, .. method.GetGenericArguments(), .. Parameters(method)],
            ConstructorInfo constructor => [constructor.DeclaringType, .. Parameters(constructor)],
            _ => [],
        };

    private static IEnumerable<Type> Parameters(MethodBase method) => method.GetParameters().Select(parameter => parameter.ParameterType);

    private static IEnumerable<MemberInfo> MembersInBody(MethodBase method)
    {
        // Abstract and extern methods have no body and yield nothing.
        var code = method.GetMethodBody()?.GetILAsByteArray() ?? [];
        var ofType = method.DeclaringType!.GetGenericArguments();
        // Tokens in generic code can only be resolved with these arguments. A constructor throws
        // when asked for its own, hence the test.
        var ofMethod = method.IsGenericMethod ? method.GetGenericArguments() : null;
        for (var at = 0; at < code.Length; )
        {
            var first = code[at++];
            var operand = Operands[first == 0xFE ? (short)(first << 8 | code[at++]) : first];
            if (operand is OperandType.InlineField or OperandType.InlineMethod or OperandType.InlineType or OperandType.InlineTok)
                yield return method.Module.ResolveMember(BitConverter.ToInt32(code, at), ofType, ofMethod)!;
            // A wrong size would make the walk read operands as opcodes. A switch holds a count
            // and four bytes for each target: three targets take 16 bytes.
            at += operand switch
            {
                OperandType.InlineNone => 0,
                OperandType.ShortInlineBrTarget or OperandType.ShortInlineI or OperandType.ShortInlineVar => 1,
                OperandType.InlineVar => 2,
                OperandType.InlineI8 or OperandType.InlineR => 8,
                OperandType.InlineSwitch => 4 + 4 * BitConverter.ToInt32(code, at),
                _ => 4,
            };
        }
    }
}
