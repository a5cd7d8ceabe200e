namespace Korvo.Tests.Engine;

using Korvo.Engine;

/// <summary>Runs scripts with a few simple nodes.</summary>
public sealed class ScriptTests : IDisposable
{
    static readonly Dictionary<string, Type> Kinds = new()
    {
        ["Say"] = typeof(Say),
        ["Await"] = typeof(Await),
        ["Upper"] = typeof(Upper),
        ["If"] = typeof(If),
    };
    static readonly List<string> Output = [];

    /// <summary>The value of the variable @Quest.</summary>
    const string Quest = "q1";

    readonly GameFixture _fixture = new();

    public ScriptTests() => Output.Clear();

    public void Dispose() => _fixture.Dispose();

    [Theory]
    [InlineData("Say a\nSay b", "a b")]
    [InlineData("Say Upper(a)\nSay \"b  c :(\"\nSay More=2 x", "A b  c :( xx")] // More: how often
    [InlineData("If Upper(a) A\n  True:\n    Say yes\n    Say sure\n  False: Say no\nSay then", "yes sure then")]
    [InlineData("If Upper(a) a\n  True: Say yes\nSay then", "then")]
    [InlineData("If Upper(a) A\n  True: end\nSay then", "")]
    [InlineData("If Upper(a) A\n  True: go last\nSay skipped\nlast: Say last", "last")]
    [InlineData("heard: Await bell\nSay @heard\nSay @Quest", "")] // the bell does not ring
    public void A_script_runs_its_steps_branches_and_jumps(string text, string expected)
    {
        Run(text);
        Assert.Equal(expected, string.Join(" ", Output));
        Assert.Empty(_fixture.Faults);
    }

    [Fact]
    public void A_script_with_an_invalid_line_still_runs_the_others()
    {
        Run(
            """
            Say Upper(
              a
            )
            Say [a b] // Say takes a text, not a list.
            """,
            problems: "4: String is not a list."
        );
        Assert.Equal(["A"], Output);
        Assert.Empty(_fixture.Faults);
    }

    [Fact]
    public void A_waiting_step_does_not_block_parallel_steps()
    {
        var runner = Run(
            """
            meanwhile:
              again: Await bell
              Say ding
              go again
            Say first
            heard: Await horn
            Say @heard
            Say @Quest
            @heard.ToUpperInvariant() // A step can also call a method, whose result is ignored.
            """
        );
        Assert.Equal(["first"], Output);

        Await.Heard = "bell";
        _fixture.Step(2); // The bell rings in every frame.
        Await.Heard = "horn";
        _fixture.Step(3);
        Assert.Equal(["first", "ding", "ding", "horn", Quest], Output);

        // Destroying the runner stops the loop and removes all nodes. The two Await nodes report this by "over".
        runner.Object.Destroy();
        Await.Heard = "bell";
        _fixture.Step(2);
        Assert.Equal(["first", "ding", "ding", "horn", Quest, "over", "over"], Output);
        Assert.Empty(_fixture.Faults);
    }

    [Fact]
    public void Waiting_scripts_allocate_nothing()
    {
        Run("meanwhile: Await bell\nAwait horn");
        _fixture.Step(100);
        long before = GC.GetAllocatedBytesForCurrentThread();
        _fixture.Step(100);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    [Fact]
    public void An_endless_loop_that_never_waits_is_stopped()
    {
        Run("again: Say x\ngo again");
        Assert.Contains("endless loop", Assert.Single(_fixture.Faults));
    }

    [Theory]
    [InlineData("Say a\nSya b", "2: There is no node \"Sya\".")]
    [InlineData("Say Txet=a", "1: Say has no input \"Txet\". Its inputs are: Text, More.")]
    [InlineData("Say a 1 c", "1: Say has no input number 3. Its inputs are: Text, More.")]
    [InlineData("Say a many", "1: The input string 'many' was not in a correct format.")]
    [InlineData("Say a Upper(b)", "1: More takes Int32, not String.")]
    [InlineData("Upper a", "1: Upper returns a value and cannot be used as a step.")]
    [InlineData("Say Await(a)", "1: Await is a step and does not return a value.")]
    [InlineData("Say [a]", "1: String is not a list.")]
    [InlineData("Say a\nSay Upper(\n  a\nSay b", "2: A bracket is not closed.")]
    [InlineData("If Upper(a)\n  True: Sya\n    Say a\n  False: Say b", "2: There is no node \"Sya\".")]
    [InlineData("Say Upper(\n  a\n  b)", "3: Upper has no input number 2. Its inputs are: Text.")]
    [InlineData("Say @later\nlater: Await x", "1: No step \"later:\" above returns a value.")]
    [InlineData("x: Await x\n@x.Fly()", "2: String has no method \"Fly\".")]
    [InlineData("go nowhere", "1: There is no step \"nowhere:\".")]
    [InlineData("end\nSay a", "2: This step is never reached.")]
    [InlineData("Say a\n  Say b", "2: This line is indented, but the line above cannot have steps below it.")]
    [InlineData("If Upper(a)\n  Maybe: Say a", "2: Write one of True:, False: before the step.")]
    [InlineData("meanwhile:\nSay a", "1: There is no step after the colon.")]
    [InlineData("// nothing", "1: The script has no steps.")]
    public void Script_errors_are_reported_with_file_and_line(string text, string problem)
    {
        var reader = NewReader();
        reader.Read("t.script", text);
        Assert.Equal("t.script:" + problem, Assert.Single(reader.Problems).ToString());
    }

    static ScriptReader NewReader() => new(Kinds) { Variables = ["Quest"] };

    ScriptRunner Run(string text, params string[] problems)
    {
        Await.Heard = null;
        var reader = NewReader();
        var runner = new SceneObject("Script").AddComponent<ScriptRunner>();
        runner.Graph = reader.Read("t.script", text);
        runner.Variables["Quest"] = Quest;
        Assert.Equal(problems, reader.Problems.Select(p => p.ToString()["t.script:".Length..]));
        _fixture.Step();
        return runner;
    }

    sealed class Say : ScriptNode
    {
        protected override void Definition()
        {
            var text = ValueInput("Text", "");
            var more = ValueInput("More", 1);
            var exit = ControlOutput("exit");
            ControlInput(
                "enter",
                flow =>
                {
                    Output.Add(string.Concat(Enumerable.Repeat(flow.GetValue(text), flow.GetValue(more))));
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

    /// <summary>Waits for a sound, and reports when it is removed.</summary>
    sealed class Await : ScriptNode
    {
        public static string Heard;
        ValueInput<string> _sound;
        ControlOutput _exit;

        protected override void Definition()
        {
            _sound = ValueInput("Sound", "");
            _exit = ControlOutput("exit");
            ControlInputRoutine("enter", Wait);
            ValueOutput("Heard", _ => Heard);
        }

        IEnumerator<object> Wait(Flow flow)
        {
            do yield return null;
            while (Heard != flow.GetValue(_sound));
            yield return _exit;
        }

        protected override void Uninstantiate() => Output.Add("over");
    }
}
