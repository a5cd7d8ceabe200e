namespace Korvo.Tests.UI;

using System.Numerics;
using Korvo.Engine;
using Korvo.UI;

/// <summary>The base of tests with a single list, named "list", which shows <see cref="Things"/>.</summary>
public abstract class ListFixture : BoundWindowFixture
{
    public record Thing(string Name);

    public sealed record Rune(string Name) : Thing(Name);

    public sealed record OtherThing(string Name) : Thing(Name);

    public object Things;

    /// <summary>What the list has reported, such as "add 1" for the second element.</summary>
    readonly List<string> _events = [];

    protected void OpenList(string list, params (string, string)[] files)
    {
        Device.ReportSize(1920, 1080); // One pixel of the pointer must be one unit, whatever size the last test used.
        OpenWindow(
            list.Replace("/>", " name='list' data='@Test.Things'/>"),
            [
                .. Widgets,
                .. files,
                ("Line.xml", "<Label is='SubDataViewModel' text='@Name' rect='center 100x100'/>"),
                ("Fancy.xml", "<Label is='SubDataViewModel' text='@Name rune:{0}' rect='center 100x100'/>"),
                ("Gap.xml", "<Label text='-'/>"),
            ]
        );
        if (GetPart<IPrefabSpawner>("list") is not { } spawner)
            return;
        spawner.OnObjectAdded += (index, _) => _events.Add($"add {index}");
        spawner.OnObjectRemoved += (index, _) => _events.Add($"remove {index}");
        spawner.OnObjectReserved += index => _events.Add($"load {index}");
        spawner.OnCompleteUpdate += () => _events.Add("complete");
    }

    protected static List<Thing> CreateThings(int count) =>
        [.. Enumerable.Range(0, count).Select(i => new Thing($"{i}"))];

    protected ScrollView ScrollView => GetPart<ScrollView>("list");
    protected float ScrollPosition => ScrollView.Content.AnchoredPosition.Y;
    protected int ElementCount => Window.GetComponentsInChildren<UICarouselPoolMediator>().Length;

    /// <summary>The labels of the visible elements, row by row.</summary>
    protected Label[] Elements =>
        [
            .. Window
                .GetComponentsInChildren<UICarouselPoolMediator>(false)
                .Select(element => element.Object.GetComponentInChildren<Label>())
                .OrderBy(label => -MathF.Round(label.Transform.Position.Y, 2))
                .ThenBy(label => label.Transform.Position.X),
        ];

    protected string VisibleText => string.Join(' ', Elements.Select(label => label.Text));

    protected string ShowThings(object things, int frames = 80)
    {
        Things = things;
        UpdateWindow(frames);
        return VisibleText;
    }

    /// <summary>Returns the events since the last call.</summary>
    protected string TakeEvents()
    {
        string events = string.Join(", ", _events);
        _events.Clear();
        return events;
    }

    protected void ScrollTo(float y, int frames = 30)
    {
        ScrollView.Content.AnchoredPosition = new(0, y);
        Fixture.Step(frames);
    }

    /// <summary>Starts a drag in the middle of the window, but does not release the pointer.</summary>
    protected void DragFromCenter(Vector2 step, int frames)
    {
        var pointer = new Vector2(Device.Width, Device.Height) / 2;
        PlayerInput.MovePointer(pointer);
        PlayerInput.PressPointer();
        for (int i = 0; i < frames; i++)
        {
            PlayerInput.MovePointer(pointer += step);
            Fixture.Step();
        }
    }

    /// <summary>Drags from the middle of the window. The pointer rests before its release, so the list stops there.</summary>
    protected void DragAndStop(Vector2 step, int frames)
    {
        DragFromCenter(step, frames);
        Fixture.Step(20);
        ReleasePointer(frames: 1);
    }

    protected void ReleasePointer(int frames)
    {
        PlayerInput.ReleasePointer();
        Fixture.Step(frames);
    }
}
