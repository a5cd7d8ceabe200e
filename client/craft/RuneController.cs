namespace Korvo.Game.Controllers;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Protocol;

/// <summary>Knows which weapons the player can put a rune into.</summary>
public sealed class RuneController(DynamicConfig dynamicConfig, RequirementsController requirementsController, Lazy<Player> player)
{
    /// <summary>The runes in store that would do something in the selected piece.</summary>
    public List<RuneItem> SuitableRunes { get; private set; } = [];

    public void SelectArtifact(ItemArtifact artifact) => SuitableRunes =
    [
        .. player.Value.ArtifactsStorage.AllItems.Values.OfType<RuneItem>()
            .Where(rune => artifact != null && rune.TryGetEffectEntity(artifact.Config.UnitRole, out _)),
    ];

    /// <summary>Whether the player has learned what some rune needs in order to work for the role of the piece.</summary>
    public bool IsItPossibleToCreateRune(ItemArtifact itemArtifact, out bool isRequirementsComplete) =>
        isRequirementsComplete = dynamicConfig.RuneTemplate.SelectMany(rune => rune.Effects)
            .Any(effect => effect.UnitRole == itemArtifact.Config.UnitRole && requirementsController.IsRequirementsCompleted(effect.Requirements));
}
