/*
 * Turns the rows of the "dialogues" table into dialogues with one phrase per speaker, and links
 * each to its mission by id. Build looks the missions up in the game's config, so they must be
 * there before it runs, and a row whose mission is not found is skipped.
 */
namespace Korvo.ContentBuilder.Tables;

using Korvo.ContentBuilder.Models;
using Korvo.Game.DTO;

/// <summary>Builds the dialogues before, during and after the battles of the story.</summary>
static class DialogueBuilder
{
    /// <summary>
    /// Each value equals that of its trigger, which lets Build cast a moment straight to
    /// DialogTrigger.
    /// </summary>
    enum Moment
    {
        Start = DialogTrigger.on_location_enter,
        Second = DialogTrigger.on_2d_round_start,
        Third = DialogTrigger.on_3d_round_start,
        Finish = DialogTrigger.on_location_exit,
    }

    public static void Build(SourceTables tables, GameTables game)
    {
        foreach (var row in tables["dialogues"])
        {
            if (game.Config.GetMission(row.GetReference("mission", "missions")) is not { } mission)
                continue;
            var moment = row.GetEnum<Moment>("when");
            // Start and Finish ask for no more than round 1. In a mission of 2 rounds, Second
            // passes the check below and Third is reported, though its dialogue is still added.
            int round = moment switch
            {
                Moment.Second => 2,
                Moment.Third => 3,
                _ => 1,
            };

            if (mission.NumberOfRounds < round)
                row.ReportError($"The mission has no round {round}.");

            // The id is also the stem of the text keys: row "inn" with "Start" and two speakers
            // needs the texts inn.Start.1 and inn.Start.2.
            string id = $"{row.Id}.{row.GetText("when")}";
            var speakers = row.GetSpeakers("speakers", "hero-looks", "folk-looks", "monster-looks").ToList();
            var phrases = speakers.Select(
                (speaker, i) =>
                    new DialogPhraseDTO(
                        row.RequireText($"{id}.{i + 1}"),
                        IsSpeakerIn("hero-looks", speaker) ? CharacterPositionType.left : CharacterPositionType.right,
                        row.RequireText(SourceRow.GetSpeakerId(speaker) + ".name"),
                        LookPictures.GetFigureName(speaker),
                        isAlly: !IsSpeakerIn("monster-looks", speaker),
                        order: i,
                        notSkipable: i == speakers.Count - 1, // There is nothing left to skip.
                        characterScale: 1,
                        characterPositionOffset: default
                    )
            );
            game.Config.Dialogs.Add(
                new()
                {
                    Id = id,
                    Trigger = (DialogTrigger)moment,
                    Phrases = [.. phrases],
                }
            );
            mission.DialogIds.Add(id);
        }

        // Heroes stand on the left as allies and monsters on the right as enemies. A speaker in
        // neither table stands on the right as an ally.
        bool IsSpeakerIn(string table, string speaker) =>
            tables[table].Exists(x => x.Id == SourceRow.GetSpeakerId(speaker));
    }
}
