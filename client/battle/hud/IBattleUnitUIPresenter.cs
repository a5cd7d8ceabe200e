namespace Korvo.Battle.UI;

using Korvo.Engine;

/// <summary>What the interface shows over a fighter.</summary>
public interface IBattleUnitUIPresenter
{
    RectTransform Rect { get; }
}
