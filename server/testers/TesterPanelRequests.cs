/*
 * Lets testers load a console menu by name and save one for all others to use. Both requests first
 * require a test realm, then work on the shared TesterPanel records through the turn, so a saved
 * menu is kept or undone with that turn. The built-in menu is only a fallback: it becomes a record
 * once someone saves under its name.
 */
namespace Korvo.LocalServer;

/// <summary>Lets testers share the menus of their consoles. On a production realm, this is refused.</summary>
static class TesterPanelRequests
{
    const string DefaultName = "QA";

    /// <summary>The initial menu: the sections, the commands in each section, and what each command runs.</summary>
    const string DefaultPanel = """
        alias MainMenu Crafts Goods Battle Account Realm
        alias Crafts Finish_crafts All_recipes
        alias Goods All_currencies All_items Everything
        alias Battle Win_battle
        alias Account Be_moderator Reset_questions Stop_repeats
        alias Realm New_labyrinth Close_in_5_minutes Offer_update No_update
        alias Finish_crafts "!adm speedup"
        alias All_recipes "!adm addtotalrecipes"
        alias All_currencies "!adm addtotalcoins"
        alias All_items "!adm addtotalitems"
        alias Everything All_currencies "wait 500" All_recipes "wait 500" All_items
        alias Win_battle "!adm win"
        alias Be_moderator "!adm moderator"
        alias Reset_questions reset_popups_timeouts
        alias Stop_repeats stop_timers
        alias New_labyrinth "!adm labyrinth"
        alias Close_in_5_minutes "!adm maintenance 5 2"
        alias Offer_update "!adm version UpdateAvailable"
        alias No_update "!adm version Ok"
        """;

    [Request(RemoteEventName.adm_macros_get)]
    static CheatPanelLoadResultModel LoadPanel(Turn turn, SimpleStringDto request)
    {
        TesterCommands.RequireTestRealm(turn);
        // An unreadable record counts as missing, so QA then falls back to the built-in menu. A
        // saved empty text is not null and therefore replaces it.
        string? text =
            turn.GetRecords<TesterPanel>().Find(request.Data)?.Text
            ?? (request.Data == DefaultName ? DefaultPanel : null);
        return new() { PanelData = text ?? throw new Refusal("error_no_such_panel") };
    }

    [Request(RemoteEventName.adm_macros_save)]
    static void SavePanel(Turn turn, CheatPanelSaveRequestDto request)
    {
        TesterCommands.RequireTestRealm(turn);
        // Null fails both patterns. The name needs 1 to 64 characters, but the text may be empty.
        turn.Require(
            request.PanelName is { Length: > 0 and <= TesterPanel.MaxNameLength }
                && request.PanelData is { Length: <= TesterPanel.MaxTextLength }
        );

        var panels = turn.GetRecords<TesterPanel>();
        var panel = panels.Find(request.PanelName);
        if (panel == null)
        {
            // Checked only for a new name: with 199 records one more fits, with 200 none, yet
            // existing menus can still be overwritten.
            turn.Require(panels.Count < TesterPanel.MaxPanels, "error_too_many_panels");
            panel = panels.Add(new() { Id = request.PanelName });
        }
        // No save call is needed, because the turn stores records that were changed in place.
        panel.Text = request.PanelData;
    }
}
