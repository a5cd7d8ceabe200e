namespace Korvo.Game.Labyrinth;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Tools;

/// <summary>The labyrinth's card in the list of activities.</summary>
public sealed class LabyrinthActivity(LabyrinthController labyrinthController, CampaignStorage campaignStorage)
    : Activity
{
    // The countdown on the card does not use these times, but those of LabyrinthEntity.
    DateTimeOffset _finishDate;
    DateTimeOffset _fakeFinishDate;

    /// <summary>Whether the server has sent a labyrinth that is open.</summary>
    bool _isInitialized;

    public override int SortOrder => 30;
    public override string ActivityType => "Labyrinth";
    public override string ActivityNameLocal => "activities.labyrinth".Translate();
    public override string Image => "activity_art_labyrinth";
    public override ActivityState State => IsLocked ? ActivityState.Locked : ActivityState.Standart;

    public bool IsLocked => !_isInitialized || !labyrinthController.GetMissionRequirementStatus();

    [Unused]
    public bool IsMissionRequirementComplete => labyrinthController.IsUnlockRequirementComplete;

    [Unused]
    public string LabyrinthOpenLocale => labyrinthController.LabyrinthOpenLocale;
    public string OpensAfter =>
        campaignStorage.FindMissionByName(labyrinthController.GetRequirementMissionId())?.Name ?? "";
    public int SecondsLeft => Run?.FakeSecondsLeft ?? 0;
    public int CompletePercent => Run?.CompletePercent ?? 0;
    public bool IsLabyrinthEnded => Run is { } run && (run.IsLabyrinthEnded || run.IsCompleted);

    /// <summary>Whether the player can enter the labyrinth now.</summary>
    public bool IsOpen => !IsLocked && !IsLabyrinthEnded;
    public bool IsCompleted => !IsLocked && Run is { IsLabyrinthEnded: false, IsCompleted: true };
    public bool IsWaiting => !IsLocked && Run is { IsLabyrinthEnded: true };

    LabyrinthEntity Run => labyrinthController.LabyrinthEntity;

    /// <summary>Unlocks the card, because the server has sent an open labyrinth.</summary>
    /// <param name="fakeFinishDate">The end to show to the player, which may differ from the real one.</param>
    public void Update(long finishDate, long fakeFinishDate)
    {
        _isInitialized = true;
        _finishDate = TimeTools.GetLocalTime(finishDate);
        _fakeFinishDate = TimeTools.GetLocalTime(fakeFinishDate);
    }

    public sealed class Factory : Factory<LabyrinthActivity>;
}
