namespace Korvo.Battle.UI;

using Korvo.Engine;

/// <summary>The panel that the UI shows over a unit.</summary>
public interface IBattleUnitUIPresenter
{
    RectTransform Rect { get; }
}
