global using Sprite = SkiaSharp.SKImage;
