global using Sprite = Hubbub.Engine.Rendering.Sprite;
