using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Hubbub.Engine.Audio;

/// <summary>The system's default loudspeaker or headphones. While there are none, it looks for some.</summary>
public sealed unsafe class SdlAudioDevice : IAudioDevice
{
    private const long MillisecondsBetweenLooks = 5000;

    /// <summary>A loudspeaker that works asks every few hundredths of a second.</summary>
    private const long LongestMillisecondsBetweenAsks = 500;

    private readonly float[] _samples = new float[Mixer.Rate / 10 * 2];
    private GCHandle _self;
    private SDL_AudioStream* _stream;
    private FillSamples? _fill;
    private bool _hasWarned;
    private long _nextLook,
        _askedAt;

    /// <summary>
    /// SDL follows the player from one loudspeaker to the next, but not to a sound server that has started again. It lists none of the old one's
    /// loudspeakers then. Only PipeWire's stay in the list and ask for nothing. PulseAudio's do so as well while the system holds them up, and
    /// closing would wait for that.
    /// </summary>
    private bool IsConnected
    {
        get
        {
            var count = 0;
            SDL_free(SDL_GetAudioPlaybackDevices(&count));
            return _stream != null && count > 0 && (IsAsked || SDL_GetCurrentAudioDriver() != "pipewire");
        }
    }

    private bool IsAsked => Environment.TickCount64 - Volatile.Read(ref _askedAt) < LongestMillisecondsBetweenAsks;

    public void Start(FillSamples fill)
    {
        _fill = fill;
        Update();
    }

    public bool Update()
    {
        if (Environment.TickCount64 >= _nextLook)
        {
            if (!IsConnected)
            {
                Dispose();
                Open();
            }
            _nextLook = Environment.TickCount64 + MillisecondsBetweenLooks;
        }
        return IsAsked;
    }

    private void Open()
    {
        AlsaErrors.Mute();
        var isOpen = TryOpen();
        AlsaErrors.Unmute();
        if (!isOpen && !_hasWarned)
            Warn(SDL_GetError() ?? "");
        _hasWarned = !isOpen;
    }

    private bool TryOpen()
    {
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
            return false;
        _self = GCHandle.Alloc(this);
        var format = new SDL_AudioSpec
        {
            format = SDL_AUDIO_F32,
            channels = 2,
            freq = Mixer.Rate,
        };
        _stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format, &OnSamplesWanted, GCHandle.ToIntPtr(_self));
        return _stream != null && SDL_ResumeAudioStreamDevice(_stream);
    }

    private static void Warn(string error) =>
        Log.Warning(
            error.Contains(".so", StringComparison.Ordinal)
                ? $"The game plays without sound: the system's sound library is missing{SystemPackages.Hint("libasound2")}. ({error})"
                : $"The game plays without sound until there is a loudspeaker ({error})."
        );

    public void Dispose()
    {
        if (!_self.IsAllocated)
            return;
        if (_stream != null)
            SDL_DestroyAudioStream(_stream); // waits for a call that is under way
        _stream = null;
        _self.Free();
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void OnSamplesWanted(IntPtr self, SDL_AudioStream* stream, int additionalBytes, int totalBytes)
    {
        var device = (SdlAudioDevice)GCHandle.FromIntPtr(self).Target!;
        Volatile.Write(ref device._askedAt, Environment.TickCount64);
        while (additionalBytes > 0)
        {
            var wanted = device._samples.AsSpan(0, Math.Min(device._samples.Length, (additionalBytes + 7) / 8 * 2));
            device._fill?.Invoke(wanted);
            fixed (float* samples = wanted)
                SDL_PutAudioStreamData(stream, (IntPtr)samples, wanted.Length * sizeof(float));
            additionalBytes -= wanted.Length * sizeof(float);
        }
    }
}
