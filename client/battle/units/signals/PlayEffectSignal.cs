namespace Korvo.Battle.Messenger;

using Korvo.Presentation;

/// <summary>An effect is to be shown.</summary>
public sealed class PlayEffectSignal(FxInputData fxInputData) : IBattleSignal
{
    public readonly FxInputData FXInputData = fxInputData;
}
