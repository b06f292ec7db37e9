using System.Diagnostics;
using System.Reflection;
using Hubbub.Testing;
using network;

namespace Hubbub.Monkey;

/// <summary>One place in the code that asks a server.</summary>
/// <param name="Caller">As "Class.Operation".</param>
/// <param name="Sent">The type of the message.</param>
internal sealed record Question(string Caller, Packet.Type Sent)
{
    public static bool IsAsk(MethodBase method) => method.Name == nameof(Client.Ask) && method.DeclaringType == typeof(Client);

    /// <summary>What is being sent just now; none for a message that expects no answer.</summary>
    public static Question? Of(Packet packet)
    {
        if (packet.id == 0)
            return null;
        var frames = new StackTrace().GetFrames().Select(static frame => frame.GetMethod()).ToList();
        var ask = frames.FindIndex(static method => method != null && IsAsk(method));
        return ask < 0 ? null : new Question(NameOf(frames[ask + 1]!), packet.type);
    }

    /// <summary>A closure or an iterator counts for the operation around it.</summary>
    public static string NameOf(MethodBase method)
    {
        var name =
            method.Name.StartsWith('<') ? method.Name
            : method.DeclaringType!.Name.StartsWith('<') ? method.DeclaringType.Name
            : method.Name;
        if (name.StartsWith('<'))
            name = name[1..name.IndexOf('>')];
        return $"{TypeUses.Outermost(method.DeclaringType!).Name}.{(name == "" ? method.Name : name)}";
    }

    public bool IsAnsweredBy(Packet reply) => reply.type.ToString() == $"{Sent}Result";

    public override string ToString() => $"{Caller} ({Sent})";
}
