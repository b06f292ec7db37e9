using Hubbub.Engine.Audio;
using NVorbis;

namespace Hubbub.Game.PlayerGames;

public sealed partial class GameResources
{
    // A file as a sound. The engine plays clips by name, so a clip is handed around as its name.
    public sealed partial class GameFile
    {
        private string? _audioClip;
        private bool _loaded;
        private List<Action<string?>?>? _callbacks;

        // Where OnAudioRead takes its samples from. The engine reads the game's own clips by itself and needs neither.
        public VorbisReader? vorbis { get; set; }
        public WavInFile? wave { get; set; }

        /// <summary>Calls back with the clip once it is loaded; with none when the file is no recording.</summary>
        public void GetAudioClip(Action<string?>? onComplete)
        {
            if (_loaded)
                onComplete?.Invoke(_audioClip);
            else if (_callbacks != null)
                _callbacks.Add(onComplete);
            else
            {
                _callbacks = [onComplete];
                PlatformManager.Get().Run(FinishLoading);
            }
        }

        /// <summary>Fills the buffer of a streamed clip. Without a reader it stays as it is.</summary>
        public void OnAudioRead(float[] samples)
        {
            if (vorbis != null)
                vorbis.ReadSamples(samples, 0, samples.Length);
            else
                wave?.Read(samples, samples.Length);
        }

        private void FinishLoading()
        {
            if (!_loaded && !fileName.EndsWith(".mp3", StringComparison.OrdinalIgnoreCase))
                _audioClip = LoadSound();
            _loaded = true;
            foreach (var callback in _callbacks!)
                callback?.Invoke(_audioClip);
            _callbacks = null;
        }

        private string? LoadSound()
        {
            var library = Host.Current.Audio.Library;
            try
            {
                var path = ExistingPath;
                library.AddRecording(path, path);
                library.Add(path, new Sound());
                return path;
            }
            catch (Exception exception)
                when (exception is IOException or InvalidDataException or ArgumentException or UnauthorizedAccessException)
            {
                Log.Warning($"{refPath} cannot be played: {exception.Message}");
                return null;
            }
        }

        /// <summary>A load that is under way ends without a clip.</summary>
        private void UnloadSound()
        {
            _loaded |= _callbacks != null;
            if (_audioClip != null)
                Host.Current.Audio.Library.Remove(_audioClip);
            _audioClip = null;
        }
    }
}
