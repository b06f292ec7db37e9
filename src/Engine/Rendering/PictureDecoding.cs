using SkiaSharp;

namespace Hubbub.Engine.Rendering;

/// <summary>A picture that a worker thread unpacks.</summary>
public sealed class PictureDecoding : Wait
{
    private bool _isOver;

    internal PictureDecoding(Func<SKImage?> decode) => Host.Current.Dispatcher.RunOnWorker(decode, Finish, _ => Finish(null));

    public override bool IsOver => _isOver;

    /// <summary>Null when it was none that can be shown.</summary>
    public ImageTexture? Result { get; private set; }

    private void Finish(SKImage? image)
    {
        Result = image == null ? null : new ImageTexture(image);
        _isOver = true;
    }
}
