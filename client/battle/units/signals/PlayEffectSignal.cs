/*
 * Asks for an effect to be played, described by the data it carries.
 */
namespace Korvo.Battle.Messenger;

using Korvo.Presentation;

public sealed class PlayEffectSignal(FxInputData fxInputData) : IBattleSignal
{
    public readonly FxInputData FXInputData = fxInputData;
}
