/*
 * Checks that stored key pairs, however incomplete or wrong, are read into a consistent exchange
 * of keys.
 */
using Hubbub.Engine.Input;

namespace Hubbub.Engine.Tests.Input;

public sealed class KeyChoiceTests
{
    [Theory]
    [InlineData("F=G G=F", "F=G G=F")]
    [InlineData("A=S D=A S=D", "A=S D=A S=D")]
    [InlineData("F=G", "F=G G=F")]
    [InlineData("F=G W=G", "F=W G=F W=G")]
    [InlineData("F=Return Tab=F 7=99 =F F", "")]
    public void WhateverWasStoredEachKeyHasOneTask(string stored, string read)
    {
        var keys = new KeyChoice();
        // Reading must discard this earlier choice.
        keys.Choose(Key.Q, Key.E);
        keys.Read(stored);
        Assert.Equal(read, keys.Write());
    }
}
