using Hubbub.Engine.Rendering;

namespace Hubbub.Game.PlayerGames;

public sealed partial class GameResources
{
    /// <summary>One file, and what was made of it. A picture that cannot be read is not tried again.</summary>
    public sealed partial class GameFile(TGameResource resource, GameResources owner)
    {
        private const int SkillSize = 192;

        // The pieces of a window skin, from the lower left corner
        private static readonly Rect Window = new(0, 0, 128, 128),
            WindowBorder = new(128, 64, 64, 64),
            WindowButton = new(128, 32, 32, 32);

        private Dictionary<string, GameFileAction>? actions;
        private bool _textureLoadFailed;

        public TGameResource data => resource;
        public string id => resource.id;
        public string folder => resource.folder;
        public string name => resource.name;
        public string fileName => resource.name;
        public string refPath => $"{folder}/{name}";

        /// <summary>Null for a name that leads out of the project.</summary>
        public string? fullPath => ZimoFile.Locate(owner._folder, Path.Combine(folder, fileName));

        /// <summary>
        /// The whole picture, each pixel as a square. One pixel without colour stands for a file that is too large or no picture.
        /// </summary>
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

        /// <summary>The material of sprites, showing this picture.</summary>
        public Material? material
        {
            get => field ??= texture is { } picture ? SpriteRenderer.MaterialFor(picture) : null;
            private set;
        }

        /// <summary>
        /// The picture as squares of 192 pixels, row by row from the top. What is left at the right and below counts for nothing.
        /// </summary>
        public IReadOnlyList<Sprite>? skillSprites
        {
            get
            {
                if (field != null || texture is not { } picture)
                    return field;
                var columns = picture.Width / SkillSize;
                var rows = picture.Height / SkillSize;
                return field = [
                    .. Enumerable
                        .Range(0, columns * rows)
                        .Select(cell => CreateSprite(cell % columns * SkillSize, cell / columns * SkillSize, SkillSize, SkillSize)!),
                ];
            }
            private set;
        }

        public Sprite? skinWindowSprite => field ??= Cut(Window, new Vector4(1));
        public Sprite? skinWindowBorderSprite => field ??= Cut(WindowBorder, new Vector4(16));
        public Sprite? skinWindowButtonSprite => field ??= Cut(WindowButton, new Vector4(8));

        /// <exception cref="FileNotFoundException">There is no such file in the project.</exception>
        public byte[] LoadBytes() => ZimoFile.ReadAllBytes(ExistingPath);

        /// <inheritdoc cref="LoadBytes"/>
        public string LoadText() => ZimoFile.ReadAllText(ExistingPath, onlyEncrypt: false);

        /// <summary>The animations by their names; of a plain sheet "down", "left", "right" and "up".</summary>
        public IReadOnlyDictionary<string, GameFileAction> GetActions() =>
            actions ??= PrepareActions().ToDictionary(action => action.Key, action => new GameFileAction(this, action.Value));

        public GameFileAction? GetAction(string? actionName) => actionName == null ? null : GetActions().GetValueOrDefault(actionName);

        /// <summary>A part of the picture, counted from its upper left corner.</summary>
        public Sprite? CreateSprite(int x, int y, int width, int height) =>
            texture is { } picture ? Sprite.FromTop(picture, x, y, width, height) with { PixelsPerUnit = 1 } : null;

        public void Destroy()
        {
            material = null;
            sprite = null;
            texture = null;
            UnloadSound();
        }

        private string ExistingPath =>
            fullPath is { } path && File.Exists(path) ? path : throw new FileNotFoundException($"The project has no {refPath}.");

        /// <summary>A plain sheet has none without its picture.</summary>
        private Dictionary<string, TGameSpriteAction> PrepareActions()
        {
            if (texture is { } picture)
                return resource.CutActions(picture.Width, picture.Height);
            return resource.spriteType == 0 ? [] : resource.CutActions(ImageTexture.LargestSide, ImageTexture.LargestSide);
        }

        private ImageTexture? LoadTexture()
        {
            byte[]? bytes = null;
            try
            {
                bytes = LoadBytes();
                if (Decode(bytes) is { } picture)
                    return picture;
                Log.Warning($"Failed to load texture. path={fullPath}");
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                Log.Warning(exception.Message);
            }
            _textureLoadFailed = true;
            return bytes is { Length: > 0 } ? ImageTexture.FromPixels(1, [Color.Clear], smooth: false) : null;
        }

        private ImageTexture? Decode(byte[] bytes)
        {
            if (ImageTexture.Decode(bytes, smooth: false) is not { } picture)
                return null;
            var pixels = owner._pixels + picture.Width * picture.Height;
            if (pixels > MaxPixels)
                return null;
            owner._pixels = pixels;
            return picture;
        }

        /// <summary>None where the picture is too small for that piece.</summary>
        private Sprite? Cut(in Rect area, Vector4 border) =>
            texture is { } picture && area.Max.X <= picture.Width && area.Max.Y <= picture.Height
                ? new Sprite(picture, area) { PixelsPerUnit = 1, Border = border }
                : null;
    }
}
