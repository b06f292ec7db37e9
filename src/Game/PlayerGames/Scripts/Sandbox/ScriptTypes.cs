/*
 * Fills the interpreter's global register of types from a static constructor, so it happens once
 * however often Register is called. Classes made for scripts are listed by hand and show their
 * members except the hidden ones, while records are picked from the assembly by base class and
 * name and go through ScriptRecord. Both kinds are wrapped in HostErrors. Register must have run
 * before a script is handed one of these objects.
 */
using System.Runtime.CompilerServices;
using MoonSharp.Interpreter;
using MoonSharp.Interpreter.Interop;

namespace Hubbub.Game.PlayerGames;

/// <summary>Tells the interpreter which types scripts may touch. It knows them for the whole process.</summary>
internal static class ScriptTypes
{
    /// <summary>What every object of the runtime has, and no script needs.</summary>
    private static readonly string[] Hidden = ["__new", "GetType", "Equals", "GetHashCode", "ToString"];

    /// <summary>
    /// A new class for scripts has to be added to this list; a new record whose name begins with
    /// TGame is found by itself.
    /// </summary>
    static ScriptTypes()
    {
        foreach (
            var type in (Type[])
                [
                    typeof(ScriptClient),
                    typeof(ScriptEventPublisher),
                    typeof(ScriptPage),
                    typeof(ScriptControl),
                    typeof(ScriptButton),
                    typeof(ScriptText),
                    typeof(ScriptImage),
                    typeof(ScriptPanel),
                    typeof(ScriptScrollPanel),
                    typeof(ScriptGridPanel),
                    typeof(ScriptSlider),
                    typeof(ScriptInputField),
                    typeof(ScriptParticleSystem),
                    typeof(ScriptField),
                    typeof(ScriptColor),
                    typeof(ScriptPoint),
                    typeof(ScriptRect),
                    typeof(ScriptUtility),
                    typeof(ScriptInput),
                    typeof(ScriptCamera),
                    typeof(ScriptDpadController),
                    typeof(ScriptTop),
                    typeof(ScriptSprite),
                    typeof(ScriptUnit),
                    typeof(ScriptMyPlayerUnit),
                    typeof(ScriptRigidbody),
                ]
        )
        {
            // Hidden members are taken out before the descriptor is registered, so scripts never
            // see the type with them.
            var descriptor = new StandardUserDataDescriptor(type, InteropAccessMode.LazyOptimized);
            foreach (var member in Hidden)
                descriptor.RemoveMember(member);
            UserData.RegisterType(new HostErrors(descriptor));
        }
        // Where a member takes a text and a script gives a number, the same rule applies as in the
        // string functions: 0.1 + 0.2 arrives as "0.3".
        Script.GlobalOptions.CustomConverters.SetScriptToClrCustomConversion(DataType.Number, typeof(string), ScriptStrings.TextOf);
        // Records of the project and of items are open to scripts with all that they hold.
        foreach (var type in typeof(TGameProject).Assembly.GetTypes())
            if (
                type.IsSubclassOf(typeof(Message))
                && (
                    type.Name.StartsWith("TGame", StringComparison.Ordinal)
                    || type.Name is nameof(TItem) or nameof(TItemOption) or nameof(TSkill) or nameof(TQuickSlot) or nameof(LString)
                )
            )
                UserData.RegisterType(new HostErrors(new ScriptRecord(type)));
    }

    /// <summary>
    /// Names the class to the runtime, which runs its static constructor if that has not happened
    /// yet; further calls do nothing.
    /// </summary>
    public static void Register() => RuntimeHelpers.RunClassConstructor(typeof(ScriptTypes).TypeHandle);
}
