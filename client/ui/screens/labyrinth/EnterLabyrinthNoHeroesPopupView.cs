/*
 * Writes the names of the joined heroes whose weapon type is Unarmed into one label, and offers a
 * way to the barracks. That way depends on the mode of the UI graph: from battle mode it leads
 * through a transition to the city, otherwise through a message to the screen below.
 */
namespace Korvo.UI.Window;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.SceneManagment;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Lists the heroes without a weapon. The labyrinth cannot be entered until all have one.</summary>
public sealed class EnterLabyrinthNoHeroesPopupView : BaseWindow
{
    [Authored("heroes")]
    Label _heroes;
    UnitStorage _unitStorage;
    SceneManager _sceneManager;
    SceneTransitorHelper _sceneTransitorHelper;

    [Inject]
    void Construct(UnitStorage unitStorage, SceneManager sceneManager, SceneTransitorHelper sceneTransitorHelper)
    {
        _unitStorage = unitStorage;
        _sceneManager = sceneManager;
        _sceneTransitorHelper = sceneTransitorHelper;
    }

    public override void PrepareShow()
    {
        base.PrepareShow();
        // The names are collected once per showing, so a hero armed while the popup is open stays
        // listed. Without unarmed heroes the text is empty.
        _heroes.Text = string.Join(
            ", ",
            _unitStorage
                .JoinedUnits.Where(hero => hero.WeaponType == ArtifactType.Unarmed)
                .Select(hero => hero.NameLocale)
        );
    }

    public void GoToBarracks()
    {
        if (_sceneManager.IsUIGraphInBattleMode)
        {
            // The barracks message is handed over as a callback, since the town has to be reached
            // first. The return keeps the second route from running too.
            _sceneTransitorHelper.TransitToCity(showFade: true, "TownScreenNode", () => Raise(SHOW_BARRACKS_SCREEN));
            return;
        }

        Raise(TRY_OPEN_BARRACKS); // The screen below opens the barracks when this popup has closed.
        GameEventMessage.SendBack(Object);
    }
}
