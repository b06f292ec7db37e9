using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Hubbub.Engine.Audio;

/// <summary>The system's default loudspeaker or headphones.</summary>
public sealed unsafe class SdlAudioDevice : IAudioDevice
{
    private readonly float[] _samples = new float[Mixer.Rate / 10 * 2];
    private GCHandle _self;
    private SDL_AudioStream* _stream;
    private FillSamples? _fill;

    private SdlAudioDevice() { }

    /// <summary>None, with a line in the log, when there is nothing to hear it with.</summary>
    public static SdlAudioDevice? TryOpen()
    {
        var device = new SdlAudioDevice();
        AlsaErrors.Mute();
        var isOpen = device.Open();
        AlsaErrors.Unmute();
        if (isOpen)
            return device;
        var error = SDL_GetError() ?? "";
        Log.Warning(
            error.Contains(".so", StringComparison.Ordinal)
                ? $"The game plays without sound: the system's sound library is missing{SystemPackages.Hint("libasound2")}. ({error})"
                : $"The game plays without sound: no loudspeaker was found ({error}). Connect one and start the game again."
        );
        device.Dispose();
        return null;
    }

    private bool Open()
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
        return _stream != null;
    }

    public void Start(FillSamples fill)
    {
        _fill = fill;
        SDL_ResumeAudioStreamDevice(_stream);
    }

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
