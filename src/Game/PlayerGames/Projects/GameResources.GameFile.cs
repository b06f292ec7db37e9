using Hubbub.Engine.Audio;
using Hubbub.Engine.Rendering;

namespace Hubbub.Game.PlayerGames;

public sealed partial class GameResources
{
    /// <summary>One file, and what was made of it. A picture that cannot be read is not tried again.</summary>
    public sealed class GameFile(TGameResource resource, string projectFolder)
    {
        private const int SkillSize = 192;

        // The pieces of a window skin, from the lower left corner
        private static readonly Rect Window = new(0, 0, 128, 128),
            WindowBorder = new(128, 64, 64, 64),
            WindowButton = new(128, 32, 32, 32);

        private Dictionary<string, GameFileAction>? _actions;
        private bool _textureLoadFailed,
            _loaded;
        private string? _sound;

        public TGameResource data => resource;
        public string id => resource.id;
        public string folder => resource.folder;
        public string name => resource.name;
        public string refPath => $"{folder}/{name}";

        /// <summary>Null for a name that leads out of the project.</summary>
        public string? fullPath => ZimoFile.Locate(projectFolder, refPath);

        /// <summary>The whole picture, each pixel as a square. One pixel without colour stands for a picture that is too large.</summary>
        public ImageTexture? texture
        {
            get
            {
                if (field == null && !_textureLoadFailed)
                    field = LoadTexture();
                return field;
            }
            private set;
        }

        /// <summary>The whole picture; its edges keep their size as the record says.</summary>
        public Sprite? sprite
        {
            get =>
                field ??= Cut(
                    texture is { } picture ? new Rect(0, 0, picture.Width, picture.Height) : default,
                    new Vector4(
                        resource.spriteBorderLeft,
                        resource.spriteBorderBottom,
                        resource.spriteBorderRight,
                        resource.spriteBorderTop
                    )
                );
            private set;
        }

        /// <summary>The picture as squares of 192 pixels, row by row from the top. What is left at the right and below counts for nothing.</summary>
        public IReadOnlyList<Sprite>? skillSprites
        {
            get
            {
                if (field != null || texture is not { } picture)
                    return field;
                var (columns, rows) = (picture.Width / SkillSize, picture.Height / SkillSize);
                return field = [
                    .. Enumerable
                        .Range(0, columns * rows)
                        .Select(cell => CreateSprite(cell % columns * SkillSize, cell / columns * SkillSize, SkillSize, SkillSize)!),
                ];
            }
            private set;
        }

        public Sprite? skinWindowSprite => Cut(Window, new Vector4(1));
        public Sprite? skinWindowBorderSprite => Cut(WindowBorder, new Vector4(16));
        public Sprite? skinWindowButtonSprite => Cut(WindowButton, new Vector4(8));

        /// <exception cref="FileNotFoundException">There is no such file in the project.</exception>
        public byte[] LoadBytes() => ZimoFile.ReadAllBytes(ExistingPath);

        /// <inheritdoc cref="LoadBytes"/>
        public string LoadText() => ZimoFile.ReadAllText(ExistingPath, onlyEncrypt: false);

        /// <summary>The animations by their names; of a plain sheet "down", "left", "right" and "up".</summary>
        public IReadOnlyDictionary<string, GameFileAction> GetActions() =>
            _actions ??= texture is { } picture
                ? resource
                    .CutActions(picture.Width, picture.Height)
                    .ToDictionary(action => action.Key, action => new GameFileAction(this, action.Value))
                : [];

        public GameFileAction? GetAction(string actionName) => GetActions().GetValueOrDefault(actionName);

        /// <summary>A part of the picture, counted from its upper left corner.</summary>
        public Sprite? CreateSprite(int x, int y, int width, int height) =>
            texture is { } picture ? Sprite.FromTop(picture, x, y, width, height) with { PixelsPerUnit = 1 } : null;

        /// <summary>Gets a sound ready and calls back with the name to play it by; with none when the file is no recording.</summary>
        public void GetAudioClip(Action<string?>? onComplete)
        {
            if (!_loaded)
                _sound = LoadSound();
            _loaded = true;
            onComplete?.Invoke(_sound);
        }

        public void Destroy()
        {
            (texture, sprite, skillSprites, _actions) = (null, null, null, null);
            if (_sound != null)
                Host.Current.Audio.Library.Remove(_sound);
            _sound = null;
        }

        private string ExistingPath =>
            fullPath is { } path && File.Exists(path) ? path : throw new FileNotFoundException($"The project has no {refPath}.");

        private ImageTexture? LoadTexture()
        {
            _textureLoadFailed = true; // until it has worked
            try
            {
                var bytes = LoadBytes();
                if (
                    ImageTexture.SizeOf(bytes) is { } size
                    && (size.Width > ImageTexture.LargestSide || size.Height > ImageTexture.LargestSide)
                )
                    return ImageTexture.FromPixels(1, [Color.Clear]);
                if (ImageTexture.Decode(bytes, smooth: false) is not { } picture)
                    throw new InvalidDataException("it is no picture");
                _textureLoadFailed = false;
                return picture;
            }
            catch (Exception exception) when (exception is IOException or InvalidDataException or UnauthorizedAccessException)
            {
                Log.Warning($"Failed to load texture. path={refPath}: {exception.Message}");
                return null;
            }
        }

        private string? LoadSound()
        {
            var (library, sound) = (Host.Current.Audio.Library, $"{projectFolder}/{refPath}");
            try
            {
                library.AddRecording(sound, ExistingPath);
                library.Add(sound, new Sound());
                return sound;
            }
            catch (Exception exception)
                when (exception is IOException or InvalidDataException or ArgumentException or UnauthorizedAccessException)
            {
                Log.Warning($"{refPath} cannot be played: {exception.Message}");
                return null;
            }
        }

        /// <summary>None where the picture is too small for that piece.</summary>
        private Sprite? Cut(in Rect area, Vector4 border) =>
            texture is { } picture && area.Max.X <= picture.Width && area.Max.Y <= picture.Height
                ? new Sprite(picture, area) { PixelsPerUnit = 1, Border = border }
                : null;
    }
}
