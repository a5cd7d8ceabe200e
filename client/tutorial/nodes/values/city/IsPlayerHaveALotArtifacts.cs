namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.ProfileWindow;

/// <summary>Whether the player has more than ten of any one item.</summary>
[Unused]
public sealed class IsPlayerHaveALotArtifacts : TutorialDataUnit
{
    const int Many = 10;
    ArtifactsStorage _artifactsStorage;

    [Inject]
    void Constructor(ArtifactsStorage artifactsStorage) => _artifactsStorage = artifactsStorage;

    protected override void Definition()
    {
        // Scripts can contain this input, but it has no effect.
        ValueInput("ItemsCount", 0);
        CreateInjectedOutput(
            "IsContain",
            _ => _artifactsStorage.AllItems.Values.Any(item => item is ItemArtifact { ItemCount: > Many })
        );
    }
}
