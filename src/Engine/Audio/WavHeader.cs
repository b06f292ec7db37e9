namespace Hubbub.Engine.Audio;

/// <summary>The blocks of a WAV file that come before its samples.</summary>
public readonly record struct WavHeader(WavRiff Riff, WavFormat Format, WavData Data);

public readonly record struct WavRiff(string Riff, int PackageLength, string Wave);

/// <param name="Fixed">The encoding; 1 is PCM.</param>
/// <param name="BytePerSample">For all channels together.</param>
public readonly record struct WavFormat(
    string Fmt,
    int FormatLen,
    short Fixed,
    short ChannelNumber,
    int SampleRate,
    int ByteRate,
    short BytePerSample,
    short BitsPerSample
);

/// <param name="DataLen">The bytes of all samples.</param>
public readonly record struct WavData(string DataField, int DataLen);
