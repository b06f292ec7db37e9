using System.Reflection;
using System.Runtime;
using System.Runtime.CompilerServices;
using Hubbub.Engine.Services;
using Hubbub.Engine.Templates;
using SkiaSharp;

namespace Hubbub.Engine.Hosting;

/// <summary>Lets other cores do what a new process would otherwise do on the game's thread, when it first needs it.</summary>
internal static class HeadStart
{
    private const BindingFlags Own =
        BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    private static readonly HashSet<Type> Prepared = [];

    /// <param name="folder">
    /// .NET notes there which methods this run needs, and gets those of the last run ready. It ignores the notes of another build.
    /// </param>
    public static void Begin(string folder, IReadOnlyList<Assembly> componentAssemblies)
    {
        ProfileOptimization.SetProfileRoot(folder);
        ProfileOptimization.StartProfile("Methods.profile");

        // What these find or load stays for the whole process. A failure comes again on the game's thread, which reports it.
        _ = Task.Run(PreferenceFile.WarmUp);
        _ = Task.Run(() => new ComponentCatalog(componentAssemblies));
        _ = Task.Run(static () => SKFontManager.Default);
    }

    /// <summary>Has a worker load what the methods of these types need, which .NET would otherwise do when each is first called.</summary>
    public static void Prepare(IEnumerable<Type> types)
    {
        Type[] fresh;
        lock (Prepared)
            fresh = [.. types.SelectMany(static type => type.GetNestedTypes(Own).Prepend(type)).Where(Prepared.Add)];
        if (fresh.Length > 0)
            Task.Run(() => Array.ForEach(fresh, PrepareMethods));
    }

    private static void PrepareMethods(Type type)
    {
        foreach (var method in (MethodBase[])[.. type.GetConstructors(Own), .. type.GetMethods(Own)])
            if (method is { IsAbstract: false, ContainsGenericParameters: false })
                RuntimeHelpers.PrepareMethod(method.MethodHandle);
    }
}
