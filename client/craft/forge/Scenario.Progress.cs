namespace Korvo.MiniGame;

// The progress reports for the panels: the current step, and how much of its stage is done.
public sealed partial class Scenario
{
    /// <summary>The id of the stage in which the hot parts are merged.</summary>
    public const string FusionStage = "Fusion";

    // All steps, as in forge-steps.txt.
    static readonly Step OldLies = new("Disassembly", 0),
        OldApart = new("Disassembly", 1),
        FillFire = new("Preparing", 0),
        WaitHeat = new("Heating", 0),
        MetalOut = new(FusionStage, 0),
        AddRest = new(FusionStage, 1),
        Fuse = new(FusionStage, 2),
        HotOut = new("Forging", 0),
        StrikeFirst = new("Forging", 1),
        Strike = new("Forging", 2),
        HeatAgain = new("Forging", 3),
        BackToAnvil = new("Forging", 4),
        Quench = new("Cooling", 0),
        ColdOut = new("Assembly", 0),
        PutTogether = new("Assembly", 1),
        Done = new("Complete", 0);

    readonly record struct Step(string Stage, int Index);

    public void UpdateProgress()
    {
        if (OnChangeProgress != null && GetProgress() is { } progress)
            OnChangeProgress(progress);
    }

    /// <summary>
    /// Most stages begin with moving the items to their place. So as soon as the goal of a state is reached, the first
    /// step of the next stage is reported.
    /// </summary>
    CurrentProgress? GetProgress() =>
        State switch
        {
            ScenarioState.Disassembling => GetDisassemblingProgress(),
            ScenarioState.Preparing => CreateProgress(FillFire, GetItemsInFurnacePercentage()),
            ScenarioState.Heating => GetHeatingProgress(),
            ScenarioState.Merge => CreateProgress(Fuse, GetFusionPercentage()),
            ScenarioState.Forging => GetForgingProgress(),
            ScenarioState.Cooling => GetCoolingProgress(),
            ScenarioState.Assembly => CreateProgress(
                IsMainItemLanded ? PutTogether : ColdOut,
                _mainItem.AssembleProgress
            ),
            _ => null,
        };

    /// <summary>Creates a report without the overall progress, which depends on the stages of the recipe.</summary>
    /// <param name="value">How much of the stage is done, from 0 to 1.</param>
    static CurrentProgress CreateProgress(Step step, float value) =>
        new(OverallProgressValue: 0, value, step.Stage, step.Index);

    CurrentProgress GetDisassemblingProgress()
    {
        var oldItem = _items.Find(item => item.Type == DraggedItemType.SwordIngredient);
        bool isOnAnvil = _items.Exists(item =>
            item is { Type: DraggedItemType.SwordIngredient, CurrentPlace: PlaceType.Anvil }
        );
        return CreateProgress(isOnAnvil ? OldApart : OldLies, oldItem.DisassembleProgress);
    }

    CurrentProgress GetHeatingProgress()
    {
        float heat = GetHeatProgress();
        if (!heat.IsNear(1))
            return CreateProgress(WaitHeat, heat);

        // The main item is not in this list, and merged parts are no longer in any place.
        bool isOnlyMainItemLeft = !_items.Exists(IsPlaced);
        if (isOnlyMainItemLeft)
        {
            bool isOnAnvil = GetItemsOnAnvilPercentage().IsNear(1);
            return CreateProgress(isOnAnvil ? StrikeFirst : HotOut, _mainItem.ForgingProgress);
        }

        var step = MetalOut;
        if (IsAllMeltedPartsOnAnvil)
            step = IsAllPartsOnAnvil ? Fuse : AddRest;
        return CreateProgress(step, GetFusionPercentage());
    }

    CurrentProgress GetForgingProgress()
    {
        float forged = _mainItem.ForgingProgress;
        if (!IsMainItemLanded)
        {
            // The item is unfinished, because a finished one ends this state. If it has cooled a little, HeatAgain is
            // also reported on the way to the anvil.
            bool hasBestHeat = GetHeatProgress().IsNear(1);
            return CreateProgress(hasBestHeat ? BackToAnvil : HeatAgain, forged);
        }
        return forged.IsNear(1) ? CreateProgress(Quench, 0) : CreateProgress(Strike, forged);
    }

    CurrentProgress GetCoolingProgress()
    {
        float cooled = 1 - _mainItem.Heat;
        return cooled.IsNear(1) ? CreateProgress(ColdOut, 0) : CreateProgress(Quench, cooled);
    }
}
