namespace Korvo.UI;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Remote;

/// <summary>Shows the name of a recorded battle: its mission or tower floor, its boss, or the other player.</summary>
public sealed class ReplayNameDataView : TextDataView
{
    TowerStorage _tower;

    [Inject]
    void Construct(TowerStorage tower) => _tower = tower;

    protected override void SetOutput(object obj)
    {
        if (_textComponent && obj is BattleInviteCallbackReplay replay)
            _textComponent.SetText(GetName(replay));
    }

    string GetName(BattleInviteCallbackReplay replay)
    {
        string name =
            replay.Title?.Translate()
            ?? _tower.AllMissionList.Find(floor => floor.MissionId == replay.MissionName)?.GetMissionName();
        if (string.IsNullOrEmpty(name))
            name = replay.BossName?.Translate();
        if (!string.IsNullOrEmpty(name))
            return name;

        if (!string.IsNullOrEmpty(replay.Rival))
            return "replays.against".Translate(replay.Rival);

        // Only players have an avatar.
        bool isAgainstPlayer = !string.IsNullOrEmpty(replay.AvatarEnemy);
        return Localization.Text(isAgainstPlayer ? "replays.rival" : "replays.battle");
    }
}
