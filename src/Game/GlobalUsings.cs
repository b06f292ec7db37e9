global using System.Diagnostics.CodeAnalysis;
global using System.Numerics;
global using Hubbub.Engine.Hosting;
global using Hubbub.Engine.Maths;
global using Hubbub.Engine.Objects;
global using network;
