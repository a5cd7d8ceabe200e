/*
 * Passes the player's choice of a candidate through the UI cache to the squad. When a unit is
 * stored under the to-add key, ShowUnit copies it to the key that LabyrintUnitInfoPopupView reads
 * and opens that popup with its take button. That popup raises LABYRINTH_UNIT_CHOSEN after it has
 * closed, and AddSelectedUnit then adds the unit by its template id and closes this window.
 */
namespace Korvo.UI.Window;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Labyrinth;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Lets the player choose a new member for his squad. The popup cannot be closed without a choice.</summary>
public sealed class AddLabyrinthUnitPopupView : BaseWindow
{
    CacheDataController _cache;
    LabyrinthController _labyrinthController;
    bool _isUnitSelected;

    [Inject]
    void Construct(CacheDataController cache, LabyrinthController labyrinthController)
    {
        _cache = cache;
        _labyrinthController = labyrinthController;
    }

    public override void PrepareShow()
    {
        base.PrepareShow();
        _isUnitSelected = false;
        // Forgets the candidate of an earlier showing. Otherwise LABYRINTH_UNIT_CHOSEN could add
        // that unit without a new choice.
        _cache.AddCacheData(UIConst.SELECTED_LABYRINTH_UNIT_TO_ADD_CACHE_NAME, data: null);
        Subscribe(LABYRINTH_UNIT_CHOSEN, AddSelectedUnit);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        _cache.SubscribeOnUpdate(UIConst.SELECTED_LABYRINTH_UNIT_TO_ADD_CACHE_NAME, ShowUnit);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        _cache.UnsubscribeOnUpdate(UIConst.SELECTED_LABYRINTH_UNIT_TO_ADD_CACHE_NAME, ShowUnit);
        // The popup that describes a unit also opens for members of the squad, and must not offer to add them.
        _cache.AddCacheData(UIConst.LABYRINTH_UNIT_POPUP_INFO_OPTIONS_CACHE_NAME, data: null);
    }

    void ShowUnit(string name, object unit)
    {
        _cache.AddCacheData(UIConst.SELECTED_LABYRINTH_UNIT_CACHE_NAME, unit);
        // Null or a value of another type still overwrites the described unit above, but opens no
        // popup.
        if (unit is not LabyrinthUnit)
            return;

        // Must be stored before the message is raised, because the popup reads the options while
        // it prepares to show.
        _cache.AddCacheData(
            UIConst.LABYRINTH_UNIT_POPUP_INFO_OPTIONS_CACHE_NAME,
            new LabyrintUnitInfoPopupView.Options { IsUnitForAdd = true }
        );
        Raise(SHOW_LABYRINTH_UNIT_INFO_POPUP_NODE);
    }

    public void AddSelectedUnit()
    {
        if (_cache.GetData(UIConst.SELECTED_LABYRINTH_UNIT_TO_ADD_CACHE_NAME) is not LabyrinthUnit unit)
            return;

        _isUnitSelected = true;
        _labyrinthController.AddUnit(unit.TemplateId);
        GameEventMessage.SendBack(Object);
    }

    /// <summary>
    /// True until a unit has been added, which keeps the popup open when the player goes back.
    /// </summary>
    public override bool HandleBackButton() => !_isUnitSelected;
}
