namespace Korvo.Game.Controllers;

using Korvo.Game.DTO;
using Korvo.Protocol;

/// <summary>Knows which weapons the player can put a rune into.</summary>
public sealed class RuneController(DynamicConfig dynamicConfig, RequirementsController requirementsController)
{
    /// <summary>Whether the player has learned what some rune needs in order to work for the role of the piece.</summary>
    public bool IsItPossibleToCreateRune(ItemArtifact itemArtifact, out bool isRequirementsComplete) =>
        isRequirementsComplete = dynamicConfig.RuneTemplate.SelectMany(rune => rune.Effects)
            .Any(effect => effect.UnitRole == itemArtifact.Config.UnitRole && requirementsController.IsRequirementsCompleted(effect.Requirements));
}
