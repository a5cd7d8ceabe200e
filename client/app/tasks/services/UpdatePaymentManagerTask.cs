namespace Korvo.Tasks;

using Korvo.Core;

/// <summary>Does nothing here. On phones, it selects the payment provider for the player's country.</summary>
public sealed class UpdatePaymentManagerTask(GameMessenger gameMessenger) : EmptyTask(gameMessenger);
