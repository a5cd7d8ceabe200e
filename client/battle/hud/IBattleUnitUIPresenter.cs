namespace Korvo.Battle.UI;

using Korvo.Engine;

/// <summary>What the interface shows over a unit.</summary>
public interface IBattleUnitUIPresenter
{
    RectTransform Rect { get; }
}
