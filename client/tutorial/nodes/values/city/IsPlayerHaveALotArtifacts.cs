namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.ProfileWindow;

/// <summary>Whether the player owns more than ten pieces of one item.</summary>
[Unused]
public sealed class IsPlayerHaveALotArtifacts : TutorialDataUnit
{
    const int Many = 10;
    ArtifactsStorage _artifactsStorage;

    [Inject]
    void Constructor(ArtifactsStorage artifactsStorage) => _artifactsStorage = artifactsStorage;

    protected override void Definition()
    {
        // Scripts may write it; nothing depends on it.
        ValueInput("ItemsCount", 0);
        InjectedOutput(
            "IsContain",
            _ => _artifactsStorage.AllItems.Values.Any(item => item is ItemArtifact { ItemCount: > Many })
        );
    }
}
