namespace Hubbub.Engine.Audio;

/// <summary>Takes finished samples; a window brings a real one, tests a silent one.</summary>
public interface IAudioDevice : IDisposable
{
}

/// <summary>Mixes every sounding voice of a host.</summary>
public sealed class AudioMixer(IAudioDevice? device) : IDisposable
{
    internal void Update() { }
    public void Dispose() => device?.Dispose();
}
