using System.Globalization;
using System.Text;
using Microsoft.Win32.SafeHandles;

namespace Hubbub.Game.PlayerGames;

/// <summary>
/// Counts the milliseconds in which the thread that made it was at work. On a crowded machine others work meanwhile, which is no fault of
/// the scripts. Only Linux tells; elsewhere it is an ordinary clock.
/// </summary>
internal sealed class WorkClock
{
    private const string Statistics = "/proc/thread-self/schedstat"; // begins with the nanoseconds at work

    private readonly SafeFileHandle? _file = File.Exists(Statistics) ? File.OpenHandle(Statistics) : null;

    /// <summary>Any thread may ask.</summary>
    public long Milliseconds
    {
        get
        {
            if (_file == null)
                return Environment.TickCount64;
            Span<byte> text = stackalloc byte[100];
            var parts = Encoding.ASCII.GetString(text[..RandomAccess.Read(_file, text, 0)]).Split(' ');
            return long.Parse(parts[0], CultureInfo.InvariantCulture) / 1_000_000;
        }
    }
}
