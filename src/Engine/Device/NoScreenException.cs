namespace Engine;

/// <summary>Thrown if there is no screen to open a window on.</summary>
public sealed class NoScreenException() : Exception($"There is no screen to open a window on: {SDL.SDL3.SDL_GetError()}");
