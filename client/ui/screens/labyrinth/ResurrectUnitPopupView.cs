namespace Korvo.UI.Window;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Labyrinth;

/// <summary>Lets the player choose whom the phoenix heals or resurrects. If no unit is hurt, he just goes on.</summary>
public sealed class ResurrectUnitPopupView : BaseWindow
{
    CacheDataController _cache;
    LabyrinthController _labyrinthController;
    bool _isResurrectApplyed;

    [Inject]
    void Construct(CacheDataController cache, LabyrinthController labyrinthController)
    {
        _cache = cache;
        _labyrinthController = labyrinthController;
    }

    public override void PrepareShow()
    {
        base.PrepareShow();
        _isResurrectApplyed = false;
    }

    /// <summary>Goes on if no unit is hurt. The server expects a unit in that case too.</summary>
    public void RessurrectFirstUnit() => Resurrect(_labyrinthController.LabyrinthEntity.PlayerUnits.FirstOrDefault());

    public void RessurrectSelectedUnit() =>
        Resurrect(_cache.GetData(UIConst.SELECTED_LABYRINTH_UNIT_FOR_RESURRECT_CACHE_NAME) as LabyrinthUnit);

    void Resurrect(LabyrinthUnit unit)
    {
        if (unit == null)
            return;

        _labyrinthController.ResurrectUnit(unit);
        _isResurrectApplyed = true;
        GameEventMessage.SendBack(Object);
    }

    protected override void HideAnimationStart()
    {
        base.HideAnimationStart();
        _cache.AddCacheData(UIConst.SELECTED_LABYRINTH_UNIT_FOR_RESURRECT_CACHE_NAME, data: null);
    }

    public override bool HandleBackButton() => !_isResurrectApplyed || base.HandleBackButton();
}
