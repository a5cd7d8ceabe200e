namespace Korvo.Tasks;

using Korvo.Core;

/// <summary>Begins the client anew without ending the program.</summary>
public sealed class RestartTask(GameMessenger gameMessenger) : BaseTask(gameMessenger);
