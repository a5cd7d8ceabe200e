namespace Korvo.Tasks;

using Korvo.Core;

/// <summary>Does nothing: there is no video with the company's logo.</summary>
public sealed class ShowStartGameLogoTask(GameMessenger gameMessenger) : EmptyTask(gameMessenger);
