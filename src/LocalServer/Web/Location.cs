using System.Globalization;
using System.Text.Json;

namespace Hubbub.LocalServer.Web;

/// <summary>Stands in for a geolocation service. Its clients are on this machine, so they are where its settings say.</summary>
internal static class Location
{
    /// <summary>What a machine without regional settings reports.</summary>
    private const string InvariantRegion = "IV";

    public static Stream? Answer(WebRequest request)
    {
        if (request is not { Method: "GET", Path: "json" })
            return null;
        var region = RegionInfo.CurrentRegion.TwoLetterISORegionName;
        var countryCode = region == InvariantRegion ? "" : region;
        return new MemoryStream(JsonSerializer.SerializeToUtf8Bytes(new { countryCode }));
    }
}
