namespace Korvo.Tasks;

using Korvo.Core;

/// <summary>On phones the country decides who takes the money. On this platform it is always the web shop.</summary>
public sealed class UpdatePaymentManagerTask(GameMessenger gameMessenger) : EmptyTask(gameMessenger);
