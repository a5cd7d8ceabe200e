namespace Korvo.UI.Window;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Labyrinth;

/// <summary>Asks for confirmation before phoenix blood resurrects a unit. Then the popup below closes too.</summary>
public sealed class ResurrectUnitConfirmPopupView : BaseWindow
{
    CacheDataController _cache;
    LabyrinthController _labyrinthController;
    bool _isNeedHeal;

    [Inject]
    void Construct(CacheDataController cache, LabyrinthController labyrinthController)
    {
        _cache = cache;
        _labyrinthController = labyrinthController;
    }

    public override void PrepareShow()
    {
        base.PrepareShow();
        _isNeedHeal = false;
    }

    public void ConfirmHeal()
    {
        _isNeedHeal = true;
        GameEventMessage.SendBack(Object);
    }

    protected override void HideAnimationComplete()
    {
        base.HideAnimationComplete();
        if (!_isNeedHeal)
            return;

        _isNeedHeal = false;
        var unit = _cache.GetData(UIConst.SELECTED_LABYRINTH_UNIT_CACHE_NAME) as LabyrinthUnit;
        _labyrinthController.HealUnit(unit, isHealFromBuilding: true);
        GameEventMessage.SendBack(); // Closes the popup below, which describes the unit.
    }
}
