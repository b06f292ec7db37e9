using System.Reflection;
using System.Runtime;
using Hubbub.Engine.Services;
using Hubbub.Engine.Templates;
using SkiaSharp;

namespace Hubbub.Engine.Hosting;

/// <summary>Lets other cores do what a new process would otherwise do on the game's thread, when it first needs it.</summary>
internal static class HeadStart
{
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
}
