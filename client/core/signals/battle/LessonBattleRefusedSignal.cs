namespace Korvo.Core.Signals;

/// <summary>A lesson's battle has not begun: the server has refused it, or has not answered.</summary>
public sealed class LessonBattleRefusedSignal : IGameSignal;
