/*
 * Checks how script text is read and run. Run reads a text with a ScriptReader, gives the
 * resulting graph to a ScriptRunner on a new object and steps the game once; nodes then write to a
 * static list, which CheckOutput compares. Scripts that wait go on when PlaySound sets the sound
 * that Await nodes look for and runs frames. Problems in the text are listed by the reader, while
 * faults at run time are collected by the fixture.
 */
namespace Korvo.Tests.Engine;

using Korvo.Engine;

/// <summary>Runs scripts with a few simple nodes.</summary>
public sealed class ScriptTests : IDisposable
{
    /// <summary>
    /// The words a script can use for nodes. A word that is missing here, such as "Sya", is
    /// reported as a problem.
    /// </summary>
    static readonly Dictionary<string, Type> Kinds = new()
    {
        ["Say"] = typeof(Say),
        ["Await"] = typeof(Await),
        ["Upper"] = typeof(Upper),
        ["If"] = typeof(If),
        ["Choose"] = typeof(Choose),
    };
    static readonly List<string> Output = [];

    readonly GameFixture _fixture = new();

    /// <summary>
    /// The list is static because the nodes are made from their types and get no reference to the
    /// test, so each test has to start by emptying it.
    /// </summary>
    public ScriptTests() => Output.Clear();

    public void Dispose() => _fixture.Dispose();

    [Fact]
    public void Steps_run_one_after_the_other()
    {
        Run(
            """
            Say a
            Say b
            """
        );
        CheckOutput("a", "b");
    }

    /// <summary>
    /// Inputs without a name are filled in order: in "Say Upper(x) 2" the result "X" becomes Text
    /// and 2 becomes Times, which gives "XX". A line break within brackets does not end the step.
    /// </summary>
    [Theory]
    [InlineData("Say \"b  c :(\"", "b  c :(")]
    [InlineData("Say \"a // b\" // c", "a // b")]
    [InlineData("Say Times=2 x", "xx")]
    [InlineData("Say Upper(a)", "A")]
    [InlineData("Say Upper(x) 2", "XX")]
    [InlineData("Say Upper(\n  a\n)", "A")]
    public void An_input_can_be_quoted_named_or_the_result_of_a_function(string step, string expected)
    {
        Run(step);
        CheckOutput(expected);
    }

    /// <summary>
    /// Upper(a) gives "A", which equals "A" but not "a", so case counts. The step after the
    /// branches runs in both cases.
    /// </summary>
    [Theory]
    [InlineData("A", new[] { "yes", "of course", "then" })]
    [InlineData("a", new[] { "no", "then" })]
    public void If_runs_the_branch_that_matches_its_comparison(string letter, string[] expected)
    {
        Run(
            $"""
            If Value=Upper(a) Is={letter}
              True:
                Say yes
                Say "of course"
              False: Say no
            Say then
            """
        );
        CheckOutput(expected);
    }

    [Fact]
    public void If_without_a_matching_branch_does_nothing()
    {
        Run(
            """
            If Upper(a) B // short for Value=Upper(a) Is=B
              True: Say yes
            Say then
            """
        );
        CheckOutput("then");
    }

    [Fact]
    public void A_script_can_end_before_its_last_step()
    {
        Run(
            """
            Say first
            If Value=Upper(a) Is=A
              True: end
            Say last
            """
        );
        CheckOutput("first");
    }

    [Fact]
    public void A_script_can_jump_to_a_named_step()
    {
        Run(
            """
            If Value=Upper(a) Is=A
              True: go finish
            Say skipped
            finish: Say last
            """
        );
        CheckOutput("last");
    }

    [Fact]
    public void A_script_with_an_invalid_line_still_runs_the_others()
    {
        Run(
            """
            Say first
            Say [a b] // Say takes a String, which is not a list.
            Say last
            """,
            problems: "2: String is not a list."
        );
        CheckOutput("first", "last");
    }

    [Fact]
    public void A_waiting_step_does_not_block_parallel_steps()
    {
        Run(
            """
            meanwhile:
              again: Await bell
              Say ding
              go again
            Await horn
            Say toot
            """
        );
        Assert.Empty(Output);

        PlaySound("bell", frames: 1);
        CheckOutput("ding");

        // The loop is back at its Await, so a second bell is heard again, while the main steps
        // still wait for the horn.
        PlaySound("bell", frames: 1);
        CheckOutput("ding", "ding");

        PlaySound("horn", frames: 1);
        CheckOutput("ding", "ding", "toot");
    }

    [Fact]
    public void A_step_can_use_variables_and_the_results_of_earlier_steps()
    {
        Run(
            """
            heard: Await horn
            Say @heard
            Say @Quest
            """,
            quest: "q1"
        );
        PlaySound("horn", frames: 3); // It is only awaited once.
        CheckOutput("horn", "q1");
    }

    [Fact]
    public void A_branch_can_use_the_result_of_the_step_above_it()
    {
        // The label of the step also names its result, so the branch writes "axe", the input of
        // Choose.
        Run(
            """
            choice: Choose axe
              Taken: Say @choice
            """
        );
        CheckOutput("axe");
    }

    [Fact]
    public void A_step_can_call_a_method_and_ignore_its_result()
    {
        Run(
            """
            sound: Await horn // Its result is the name of the sound, a text.
            @sound.ToUpperInvariant()
            Say next
            """
        );
        PlaySound("horn", frames: 1);
        CheckOutput("next");
    }

    [Fact]
    public void Destroying_the_runner_stops_all_steps_and_removes_their_nodes()
    {
        var runner = Run(
            """
            meanwhile:
              Await horn
              Say toot
            Await horn
            Say toot
            """
        );

        runner.Object.Destroy();
        PlaySound("horn", frames: 2);

        // One entry for each of the two Await nodes; "toot" is missing because the steps were
        // stopped.
        CheckOutput("Await was removed", "Await was removed");
    }

    [Fact]
    public void Destroying_the_runner_stops_loops_and_also_removes_nodes_that_have_finished()
    {
        var runner = Run(
            """
            meanwhile:
              again: Await bell
              Say ding
              go again
            Await horn
            Say toot
            """
        );
        // The main steps finish here, but the loop goes on and gives one "ding" for each frame
        // with a bell.
        PlaySound("horn", frames: 1);
        PlaySound("bell", frames: 2);
        CheckOutput("toot", "ding", "ding");
        Output.Clear();

        runner.Object.Destroy();
        PlaySound("bell", frames: 2);

        // Two entries again: the Await for the horn had already finished, but stays until the
        // runner is destroyed.
        CheckOutput("Await was removed", "Await was removed");
    }

    void CheckOutput(params string[] expected)
    {
        Assert.Equal(expected, Output);
        // An exception in a node can become a fault instead of failing the test, so the right
        // output alone is not enough.
        Assert.Empty(_fixture.Faults);
    }

    void PlaySound(string sound, int frames)
    {
        Await.Heard = sound;
        _fixture.Step(frames);
        // Without the reset, the sound would still be heard in later steps.
        Await.Heard = null;
    }

    [Fact]
    public void Waiting_scripts_allocate_nothing()
    {
        Run("meanwhile: Await bell\nAwait horn");
        // The first 100 frames let one-time allocations happen before the measurement. Both Await
        // nodes wait throughout, as no sound is played.
        _fixture.Step(100);
        long before = GC.GetAllocatedBytesForCurrentThread();
        _fixture.Step(100);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    [Fact]
    public void An_endless_loop_that_never_waits_is_stopped()
    {
        // Nothing in this loop waits, so it would never give the frame back. It is stopped and
        // reported once, in the step that Run makes.
        Run("again: Say x\ngo again");
        Assert.Contains("endless loop", Assert.Single(_fixture.Faults));
    }

    [Theory]
    [InlineData("Say a\nSya b", "2: There is no node \"Sya\".")]
    [InlineData("Say Txet=a", "1: Say has no input \"Txet\". Its inputs are: Text, Times.")]
    [InlineData("Say a 1 c", "1: Say has no input number 3. Its inputs are: Text, Times.")]
    [InlineData("Say a many", "1: The input string 'many' was not in a correct format.")]
    [InlineData("Say a Upper(b)", "1: Times takes Int32, not String.")]
    [InlineData("Upper a", "1: Upper returns a value and cannot be used as a step.")]
    [InlineData("Say Await(a)", "1: Await is a step and does not return a value.")]
    [InlineData("Say [a]", "1: String is not a list.")]
    [InlineData("Say Upper(\n  a\n)\nSay [a]", "4: String is not a list.")]
    [InlineData("Say a\nSay Upper(\n  a\nSay b", "2: A bracket is not closed.")]
    [InlineData("If Upper(a)\n  True: Sya\n    Say a\n  False: Say b", "2: There is no node \"Sya\".")]
    [InlineData("Say Upper(\n  a\n  b)", "3: Upper has no input number 2. Its inputs are: Text.")]
    [InlineData("Say @later\nlater: Await x", "1: No step \"later:\" above returns a value.")]
    [InlineData("x: Await x\n@x.Fly()", "2: String has no method \"Fly\".")]
    [InlineData("x: Await x\n@x.PadLeft(5) 6", "2: Nothing can follow \"@x.PadLeft()\".")]
    [InlineData("go nowhere", "1: There is no step \"nowhere:\".")]
    [InlineData("again: Sya b\ngo again", "1: There is no node \"Sya\".")]
    [InlineData("x: Awiat y\nSay @x", "1: There is no node \"Awiat\".")]
    [InlineData("end\nSay a", "2: This step is never reached.")]
    [InlineData("go x\nx: Sya a\nSay b", "2: There is no node \"Sya\".")]
    [InlineData("Say a\n  Say b", "2: This line is indented, but the line above cannot have steps below it.")]
    [InlineData(
        "If Upper(a)\n  True: Say a\n    Say b\n  False: Say c",
        "3: This line is indented, but the line above cannot have steps below it."
    )]
    [InlineData("If Upper(a)\n  Maybe: Say a", "2: Write one of True:, False: before the step.")]
    [InlineData("meanwhile:\nSay a", "1: There is no step after the colon.")]
    [InlineData("// nothing", "1: The script has no steps.")]
    public void Script_errors_are_reported_with_file_and_line(string text, string problem)
    {
        var reader = NewReader();
        reader.Read("t.script", text);
        Assert.Equal("t.script:" + problem, Assert.Single(reader.Problems).ToString());
    }

    /// <summary>
    /// Variables lists names that @ may refer to besides the labels of steps; Run supplies the
    /// value to the runner.
    /// </summary>
    static ScriptReader NewReader() => new(Kinds) { Variables = ["Quest"] };

    ScriptRunner Run(string text, string quest = null, params string[] problems)
    {
        Await.Heard = null;
        var reader = NewReader();
        var runner = new SceneObject("Script").AddComponent<ScriptRunner>();
        runner.Graph = reader.Read("t.script", text);
        runner.Variables["Quest"] = quest;
        // If no problems are passed, the reader may not report any. The file name is cut off, so
        // "t.script:2: String is not a list." is compared from the "2" on.
        Assert.Equal(problems, reader.Problems.Select(p => p.ToString()["t.script:".Length..]));
        // The script starts in this frame, so steps that need no waiting have run when Run
        // returns.
        _fixture.Step();
        return runner;
    }

    sealed class Say : ScriptNode
    {
        protected override void Definition()
        {
            // The order of these declarations gives the inputs their numbers, and the defaults
            // apply to what a step leaves out.
            var text = ValueInput("Text", "");
            var times = ValueInput("Times", 1);
            var exit = StepExit("exit");
            StepEntry(
                "enter",
                flow =>
                {
                    Output.Add(string.Concat(Enumerable.Repeat(flow.GetValue(text), flow.GetValue(times))));
                    return exit;
                }
            );
        }
    }

    sealed class Upper : ScriptNode
    {
        protected override void Definition()
        {
            var text = ValueInput("Text", "");
            ValueOutput("Upper", flow => flow.GetValue(text).ToUpperInvariant());
        }
    }

    /// <summary>Returns a value and has branches.</summary>
    sealed class Choose : ScriptNode
    {
        protected override void Definition()
        {
            var text = ValueInput("Text", "");
            var taken = StepExit("Taken");
            StepExit("Refused");
            StepEntry("enter", _ => taken);
            ValueOutput("Choice", flow => flow.GetValue(text));
        }
    }

    /// <summary>Waits for a sound, and reports when it is removed.</summary>
    sealed class Await : ScriptNode
    {
        public static string Heard;
        ValueInput<string> _sound;
        StepExit _exit;

        protected override void Definition()
        {
            _sound = ValueInput("Sound", "");
            _exit = StepExit("exit");
            StepEntryRoutine("enter", Wait);
            // The result is read from the static field and not stored by the node, and PlaySound
            // resets that field after its frames.
            ValueOutput("Heard", _ => Heard);
        }

        IEnumerator<object> Wait(Flow flow)
        {
            // Yields before the first comparison, so each wait takes at least one frame. Otherwise
            // a loop of "Await bell" and "go again" would keep running within one frame while the
            // bell is set.
            do yield return null;
            while (Heard != flow.GetValue(_sound));
            // Yielding an exit instead of null ends the wait and continues with the step behind
            // that exit.
            yield return _exit;
        }

        protected override void Uninstantiate() => Output.Add("Await was removed");
    }
}
