namespace Korvo.Tasks;

using Korvo.Core;

/// <summary>The place for a film with the maker's logo. There is none.</summary>
public sealed class ShowStartGameLogoTask(GameMessenger gameMessenger) : EmptyTask(gameMessenger);
