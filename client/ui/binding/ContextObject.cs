namespace Korvo.UI;

using System.ComponentModel;
using Korvo.Engine;

/// <summary>Names the context that a window's view model works in.</summary>
[TypeConverter(typeof(Text))]
public sealed class ContextObject
{
    public string Context = "";

    public override string ToString() => Context;

    sealed class Text() : TextConverter<ContextObject>(text => new() { Context = text });
}
