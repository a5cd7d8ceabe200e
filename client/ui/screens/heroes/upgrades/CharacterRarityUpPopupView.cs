/*
 * Passes the player's request for a higher rarity to the player controller, and tells the base
 * class which values to fetch and when the two-step animation applies.
 */
namespace Korvo.UI.Window;

using Korvo.Extensions;
using Korvo.Game.Player;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Raises the rarity of heroes, in exchange for their tokens.</summary>
public sealed class CharacterRarityUpPopupView : BaseCharacterPopupView
{
    protected override void Created()
    {
        base.Created();
        _uiMessenger.Subscribe(TRY_RARITY_UP_CHARACTER, IncreaseSelectedCharacterRarity).AddTo(Object);
    }

    protected override void GetNextCharacteristics(PlayerUnit unit) =>
        _playerController.GetNextRarityCharacteristics(unit, OnDataReceived);

    protected override bool IsNeedPlayTwoStepsAnimation(PlayerUnit unit) => unit.Rarity < Rarity.Divine;

    /// <summary>
    /// The rarity is read before the request, so it is the one the hero starts from: an upgrade
    /// from Mythic counts as reaching the cap.
    /// </summary>
    void IncreaseSelectedCharacterRarity(UIMessage message) =>
        Upgrade(_playerController.IncreaseCharacterRarity, reachesCap: CentreHero.Rarity >= Rarity.Mythic);
}
