namespace Korvo.Tasks;

using Korvo.Core;

/// <summary>The engine has compiled its few shaders before the first frame, so there is nothing left to warm up.</summary>
public sealed class WarmupShadersTask(GameMessenger gameMessenger) : EmptyTask(gameMessenger);
