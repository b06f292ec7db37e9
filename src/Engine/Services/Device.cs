using System.Runtime.InteropServices;

namespace Hubbub.Engine.Services;

/// <summary>The machine that the running host plays on.</summary>
public static class Device
{
    private const string IdKey = "DEVICE_ID";

    private static IDesktop Desktop => Host.Current.Desktop;

    /// <summary>The player's language in English: "Korean", "Japanese", "ChineseTraditional".</summary>
    public static string Language => EnglishName(Desktop.Locale);

    /// <summary>Tells this installation from others. It is random, so it says nothing about the machine or its owner.</summary>
    public static string Id
    {
        get
        {
            if (Preferences.GetText(IdKey) is { Length: > 0 } known)
                return known;
            var id = Guid.NewGuid().ToString("N");
            Preferences.Set(IdKey, id);
            Preferences.Flush();
            return id;
        }
    }

    public static string OperatingSystem => RuntimeInformation.OSDescription;
    public static string Model => $"Desktop {RuntimeInformation.OSArchitecture}";

    public static string Clipboard
    {
        get => Desktop.Clipboard;
        set => Desktop.Clipboard = value;
    }

    /// <summary>Where the player's pictures are, for those that the game saves.</summary>
    public static string PictureFolder =>
        Environment.GetFolderPath(Environment.SpecialFolder.MyPictures, Environment.SpecialFolderOption.DoNotVerify);

    /// <summary>Opens a web address in the browser. Anything else is refused with a warning.</summary>
    /// <returns>Whether a browser opened.</returns>
    public static bool Browse(string address)
    {
        if (WebAddress.TryParse(address, out var uri))
            return Desktop.Browse(uri);
        Log.Warning($"Refused to open '{address}': it is no web address.");
        return false;
    }

    /// <summary>Begins a mail in the player's mail program.</summary>
    /// <returns>Whether one opened.</returns>
    public static bool WriteMail(string to, string subject, string text) =>
        Desktop.Browse(
            new Uri(
                $"mailto:{Uri.EscapeDataString(to).Replace("%40", "@")}?subject={Uri.EscapeDataString(subject)}&body={Uri.EscapeDataString(text)}"
            )
        );

    /// <summary>Lets the player choose a file with one of the endings ("png;jpg"). Without a choice the path is null.</summary>
    /// <param name="failed">Runs instead when the system has no dialog for it.</param>
    public static void ChooseFile(string title, string endings, Action<string?> chosen, Action? failed = null)
    {
        var dispatcher = Host.Current.Dispatcher;
        Desktop.ChooseFile(title, endings, path => dispatcher.Post(() => chosen(path)), () => dispatcher.Post(() => failed?.Invoke()));
    }

    /// <summary>A desktop has nothing that shakes.</summary>
    public static void Vibrate() { }

    private static string EnglishName(string locale)
    {
        var parts = locale.Split('-', '_', '.');
        return parts[0].ToLowerInvariant() switch
        {
            "ko" => "Korean",
            "ja" => "Japanese",
            "zh" when parts.Any(part => part.ToUpperInvariant() is "TW" or "HK" or "MO" or "HANT") => "ChineseTraditional",
            "zh" => "ChineseSimplified",
            "ar" => "Arabic",
            "cs" => "Czech",
            "da" => "Danish",
            "de" => "German",
            "el" => "Greek",
            "es" => "Spanish",
            "fi" => "Finnish",
            "fr" => "French",
            "he" => "Hebrew",
            "hu" => "Hungarian",
            "id" => "Indonesian",
            "it" => "Italian",
            "nl" => "Dutch",
            "nb" or "nn" or "no" => "Norwegian",
            "pl" => "Polish",
            "pt" => "Portuguese",
            "ro" => "Romanian",
            "ru" => "Russian",
            "sv" => "Swedish",
            "th" => "Thai",
            "tr" => "Turkish",
            "uk" => "Ukrainian",
            "vi" => "Vietnamese",
            _ => "English",
        };
    }
}
