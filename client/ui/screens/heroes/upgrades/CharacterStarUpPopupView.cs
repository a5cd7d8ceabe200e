/*
 * Waits for the player's confirmation, then goes back and requests the star for the unit in the
 * cache, without waiting for the result.
 */
namespace Korvo.UI.Window;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.Player;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Asks for confirmation before the selected hero gets another star.</summary>
public sealed class CharacterStarUpPopupView : BasePopupView
{
    CacheDataController _cacheDataController;
    PlayerController _playerController;

    [Inject]
    void Construct(CacheDataController cache, PlayerController controller)
    {
        _cacheDataController = cache;
        _playerController = controller;
    }

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        // Subscribes at each showing rather than once at creation, because a confirmation ends the
        // subscription through CleanUp.
        Subscribe(TRY_STAR_UP_CHARACTER, IncreaseSelectedCharacterStar);
    }

    void IncreaseSelectedCharacterStar()
    {
        CleanUp(); // so that further clicks buy no more stars
        GameEventMessage.SendBack(Object);
        _playerController.IncreaseCharacterStar(
            _cacheDataController.GetData<BaseUnit>(UIConst.SELECTED_UNIT_CACHE_NAME)
        );
    }
}
