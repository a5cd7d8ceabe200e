namespace Korvo.DevTools;

using Korvo.Battle;
using Korvo.Const.Battle;
using Korvo.Engine;
using Korvo.SceneManagment;

/// <summary>Opens the arena of the grand tournament without an invitation from the server.</summary>
public sealed class GrandTournamentExecutor : Component
{
    const string Arena = "Scene_BattleArena_GrandTournament";
    const int Width = 15;
    const int Height = 10;

    SceneTransitorHelper _sceneTransitorHelper;
    PrepareBattleModel _prepareBattle;

    [Inject]
    void Construct(SceneTransitorHelper sceneTransitorHelper, PrepareBattleModel prepareBattle)
    {
        _sceneTransitorHelper = sceneTransitorHelper;
        _prepareBattle = prepareBattle;
    }

    public void Execute()
    {
        _prepareBattle.Invite = new()
        {
            Type = BattleType.GRAND_TOURNAMENT,
            CellSize = 1.1f,
            MapWidth = Width,
            MapHeight = Height,
            Map = [.. Enumerable.Range(0, Width).Select(_ => new int[Height])], // All cells are empty.
        };
        _sceneTransitorHelper.TransitToBattle(
            showFade: true,
            waitForUnitsLoad: true,
            isReplay: false,
            Arena,
            waitUINodeName: "",
            battleType: "", // The time in this scene is not logged.
            onLoadingComplete: null
        );
    }
}
