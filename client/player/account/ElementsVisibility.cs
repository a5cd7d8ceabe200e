namespace Korvo.Game.Player;

using Korvo.Core.DataProvider;
using Korvo.Game.Controllers;

/// <summary>Whether certain elements of the screens are unlocked. Screens bind to these properties.</summary>
[DataRoot("ElementsVisibility")]
public sealed class ElementsVisibility(RequirementsController requirementsController, PlayerLimits playerLimits)
{
    public bool IsCanShowEnergyBlock => requirementsController.IsRequirementsCompleted(playerLimits.ShowEnergyLimits);
    public bool IsCatalystsCraftEnabled =>
        requirementsController.IsRequirementsCompleted(playerLimits.ShowCatalystLimits);
}
