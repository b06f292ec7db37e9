namespace Hubbub.Engine.Services;

/// <summary>
/// Addresses come from servers, downloaded tables and other players. Only absolute http and https ones are followed: any other
/// could name a file or start a program.
/// </summary>
public static class WebAddress
{
    public static bool TryParse([NotNullWhen(true)] string? text, [NotNullWhen(true)] out Uri? address) =>
        Uri.TryCreate(text, UriKind.Absolute, out address) && (address.Scheme == Uri.UriSchemeHttp || address.Scheme == Uri.UriSchemeHttps);
}
