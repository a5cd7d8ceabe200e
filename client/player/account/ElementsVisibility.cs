namespace Korvo.Game.Player;

using Korvo.Core.DataProvider;
using Korvo.Game.Controllers;

/// <summary>Tells views which elements of the screens the player has come far enough to see.</summary>
[DataRoot("ElementsVisibility")]
public sealed class ElementsVisibility(RequirementsController requirementsController, PlayerLimits playerLimits)
{
    public bool IsCanShowEnergyBlock => requirementsController.IsRequirementsCompleted(playerLimits.ShowEnergyLimits);
    public bool IsCatalystsCraftEnabled =>
        requirementsController.IsRequirementsCompleted(playerLimits.ShowCatalystLimits);
}
