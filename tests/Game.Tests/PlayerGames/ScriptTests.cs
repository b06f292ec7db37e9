/*
 * Runs Lua scripts inside a game project and checks what they can do, what they cannot reach and
 * how they are stopped when they take too much. The usual path is to open a project, have Load
 * replace its scripts and run them, and let Ask evaluate an expression whose text is compared.
 * Globals carry results from the loaded scripts to Ask, and another Load starts without those its
 * predecessors set. Frames pass when a test steps the host or calls Update, while the time a
 * script really takes counts against its limit.
 */
using System.Text;
using Hubbub.Engine.Input;
using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;
using Hubbub.Game.Tests.Core;
using MoonSharp.Interpreter;
using network;

namespace Hubbub.Game.Tests.PlayerGames;

/// <summary>Scripts are stopped by how much memory the whole process takes, so no other test may run beside these.</summary>
[CollectionDefinition("Alone", DisableParallelization = true)]
public sealed class Alone;

[Collection("Alone")]
public sealed class ScriptTests : IDisposable
{
    /// <summary>A new table each time: one that a stopped script has filled and that stays would count against the next script.</summary>
    private const string Endless = "function endless() return setmetatable({}, { __len = function() return 2e9 end }) end";

    private readonly GameWorld _world = new();
    private readonly TestProject _project = new();

    public void Dispose()
    {
        _world.Dispose();
        _project.Dispose();
    }

    /// <summary>Whatever a script does, the player is told, and the game goes on with the next one.</summary>
    [Theory]
    [InlineData("too ", "while true do pcall(coroutine.wrap(function() while true do end end)) end")]
    [InlineData("too long", "xpcall(function() while true do end end, function() while true do end end)")]
    [InlineData("too long", "(('a'):rep(5000)):find('.-.-.-.-.-b')")]
    [InlineData("too ", "table.insert(endless(), 1, 0)")]
    [InlineData("too ", "table.remove(endless(), 1)")]
    [InlineData("too ", "table.sort(endless())")]
    [InlineData("without an end", "local function f() return 1 + f() end f()")]
    [InlineData("nested", "local function f() table.sort({1,2,3}, f) end f()")]
    [InlineData("nested", "local function f() ('a'):gsub('a', f) end f()")]
    [InlineData("nested", "local function f() Client.DoString('f()', { f = f }) end f()")]
    [InlineData("nested", "local function f() t.Call() end t = Client.GetTopic('t') t.Add(f) f()")]
    [InlineData("too ", "tostring(setmetatable({}, {__tostring=tostring}))")] // how deep it gets depends on how .NET has compiled the interpreter
    [InlineData("too ", "print(setmetatable({}, {__tostring=print}))")]
    [InlineData("too ", "local t={} setmetatable(t,{__call=t}) t()")]
    [InlineData("too ", "local t, m = {}, {} setmetatable(t, m) m.__call = t t()")]
    [InlineData("too ", "local function f() coroutine.wrap(f)() end f()")]
    [InlineData("too ", "local s = 'x' while true do s = s .. s end")]
    [InlineData("texts", "local s = ('x'):rep(1e6) while true do Text(s) end")]
    [InlineData("inside", "local p = Panel() while true do local outer = Panel() outer.AddChild(p) p = outer end")]
    [InlineData("events", "while true do Client.FireEvent('spam') end")]
    [InlineData("alerts", "while true do Client.ShowAlert('x') end")]
    public void AScriptThatGoesTooFarIsStopped(string reason, string text)
    {
        var game = _project.Open();
        Load(game, Endless);
        if (reason.StartsWith("too ", StringComparison.Ordinal))
            _world.Host.Step(); // less time to wait out than in the frame of loading

        // The stop has to arrive here as a ScriptStoppedException although some scripts wrap their
        // loop in pcall or xpcall, so a script cannot catch it and carry on. The reason "too "
        // fits "too long" and other messages alike, for cases where the limit that is reached
        // first may vary.
        Assert.Contains(reason, Assert.Throws<ScriptStoppedException>(() => game.scriptManager.DoString(text)).Message);
        Assert.NotNull(_world.Host.Host.Objects.FindFirst<Popup_Toast>());
        // After 30 frames the same game must still answer, which shows that a stop ends the script
        // and not the interpreter.
        _world.Host.Step(30);
        Assert.Equal("3", Ask(game, "1 + 2"));
    }

    [Fact]
    public void WhatWouldBeTooLargeIsAnOrdinaryError()
    {
        // Each text asks for too much at once or gives a wrong argument. For example, table.concat
        // would join 2000 * 1e6 = 2e9 characters, and the table doubled 40 times holds its text of
        // 1000 characters 2^40 times once written out.
        Assert.All(
            (string[])
                [
                    "table.unpack(endless())",
                    "unpack({}, 1, 2e9)",
                    "local s, t = ('x'):rep(1e6), {} for i = 1, 2000 do t[i] = s end table.concat(t)",
                    "local t = {} t.t = t json.serialize(t)",
                    "local t = { ('x'):rep(1000) } for i = 1, 40 do t = {t,t} end Utility.JSONSerialize(t)",
                    "('x'):rep(1e9)",
                    "('%999999999d'):format(1)",
                    "Client.DoString('return ' .. ('('):rep(30000) .. '1' .. (')'):rep(30000))",
                    "Client.DoString('return 1' .. ('+1'):rep(30000))",
                    "Panel().AddChild(nil)",
                ],
            text =>
            {
                var game = _project.Open(); // a game that loads has the most time, and this is about size
                Load(game, Endless);
                // pcall gives false only for an error that scripts may catch; a stop would leave
                // DoString as an exception and fail the test. The extra brackets around pcall drop
                // its second result, the message.
                Assert.Equal("false", Ask(game, $"tostring((pcall(function() {text} end)))"));
            }
        );
    }

    /// <summary>The parser has recursed through all of it before it finds that nothing is closed.</summary>
    [Theory]
    [InlineData("(")]
    [InlineData("|a,b|")]
    public void NestingCountsAcrossOpenBracketsAndShortFunctions(string link)
    {
        // Five runs of 10,000 operators nest about 50,000 levels. A count that began anew at each
        // link would see no more than one run, and recursion without a limit would overflow the
        // stack, which ends the whole .NET process.
        var game = _project.Open();
        var text = "return " + string.Concat(Enumerable.Repeat(new string('#', 10_000) + link, 5));
        Assert.Contains("syntax levels", Assert.Throws<ScriptRuntimeException>(() => game.scriptManager.DoString(text)).Message);
    }

    [Theory]
    [InlineData(10, false)]
    [InlineData(200, true)]
    public void AFullStageThatStallsFrameAfterFrameIsCleared(int panels, bool isCleared)
    {
        var game = _project.Open();
        Load(game, $"for i = 1, {panels} do Panel() end");
        // Taken before the frames pass, so that panels destroyed later can still be counted.
        var all = _world.Host.Host.Objects.FindAll<Panel>();
        // Two pairs of slow frames are parted by 60 quick ones, 1.2 seconds in all, and another
        // quick frame comes before the last slow one below.
        foreach (var seconds in (float[])[2, 2, .. Enumerable.Repeat(0.02f, 60), 2, 2, 0.02f])
            Frame(seconds);
        Assert.Equal("3", Ask(game, "1 + 2"));

        Frame(2);
        // Both cases get the same frames, so slowness alone clears nothing: 10 panels stay and the
        // player is told nothing, while 200 are all destroyed with a toast.
        Assert.Equal(isCleared, _world.Host.Host.Objects.FindFirst<Popup_Toast>() != null);
        Assert.Equal(isCleared ? panels : 0, all.Count(panel => !panel.IsAlive));

        void Frame(float seconds)
        {
            _world.Host.StepFrame(seconds);
            game.Update();
        }
    }

    [Theory]
    [InlineData(90, false)]
    [InlineData(200, true)]
    public void AScreenThatIsPaintedOverAndOverIsCleared(int panels, bool isCleared)
    {
        var game = _project.Open();
        // The 300 panels of one unit are there in both cases, so their number is not what decides.
        // Each large panel reaches from -9000 to 11000 both ways and covers the whole screen once
        // more: 90 such layers pass and 200 do not.
        Load(game, $"for i = 1, 300 do Panel(Rect(0, 0, 1, 1)) end for i = 1, {panels} do Panel(Rect(-9000, -9000, 20000, 20000)) end");
        // Called directly, so the check does not depend on how many frames have passed or how long
        // they took.
        game.scriptManager.WatchStage();
        Assert.Equal(isCleared, _world.Host.Host.Objects.FindFirst<Popup_Toast>() != null);
    }

    [Fact]
    public void JsonOfATableThatDoublesItselfComesToAnEnd()
    {
        // Both entries of {t,t} are the same table, so 40 rounds take little memory, but written
        // out they become 2^40 empty tables.
        var game = _project.Open();
        Load(game);
        // Which limit comes first, that of the text or that of the time, depends on the machine.
        var failure = Record.Exception(() => game.scriptManager.DoString("local t={} for i=1,40 do t={t,t} end json.serialize(t)"));
        Assert.Contains(" too ", failure?.Message);
    }

    [Fact]
    public void OnlyWhatIsStillThereCountsAgainstTheLimitOfControls()
    {
        var game = _project.Open();
        // The first loop leaves 28 * 16,000 = 448,000 characters standing. The second writes 200 *
        // 16,000 = 3,200,000 more, of which only the last text of one control remains. If replaced
        // or destroyed texts still counted, the sum would grow with each round and the script
        // could be stopped before it sets done.
        Load(
            game,
            """
            local long = ('x'):rep(16000)
            for i = 1, 14 do Text(long) InputField().placeholder = long end
            local text = Text('')
            for i = 1, 100 do text.text = long Text(long).Destroy() end
            done = #text.text
            """
        );
        Assert.Equal("16000", Ask(game, "done"));
    }

    [Fact]
    public void ALongScriptRuns()
    {
        var game = _project.Open();
        // The second script calls a function of the first, so both share their globals:
        // step3999(1) is 1 + 3999 = 4000.
        Load(game, string.Concat(Enumerable.Range(0, 4000).Select(i => $"function step{i}(n) return n + {i} end\n")), "last = step3999(1)");
        Assert.Equal("4000", Ask(game, "last"));
    }

    /// <summary>The interpreter would run it past every limit.</summary>
    [Fact]
    public void CompiledCodeIsNoScript()
    {
        using var code = new MemoryStream();
        var lua = new Script();
        lua.Dump(lua.LoadString("return 42"), code);
        var text = "MoonSharp_dump_b64::" + Convert.ToBase64String(code.ToArray());
        // A plain interpreter runs this text, which proves the dump is valid. The refusal below is
        // therefore the game's own doing and not the result of broken code.
        Assert.Equal(42, lua.DoString(text).Number);
        Assert.Throws<ScriptRuntimeException>(() => _project.Open().scriptManager.DoString(text));
    }

    [Fact]
    public void ScriptsReachNothingElse()
    {
        var client = _project.Open().scriptManager;
        client.ReloadScript();
        Assert.All(
            (string[])
                [
                    "io",
                    "debug",
                    "load",
                    "loadstring",
                    "string.dump",
                    "dofile",
                    "require",
                    "os.execute",
                    "os.remove",
                    "os.getenv",
                    "Client.GetType",
                    "Client.script",
                    "Client.GetUnit",
                    "Client.runScripts",
                    "Client.HandleEvent",
                    "Client.__new",
                    "Color(1, 2, 3, 4).ToColor",
                    "Client.GetStrings().GetType",
                    "Client.GetStrings().GetExtensionObject",
                ],
            name =>
            {
                // A name can be out of reach in two ways: it reads as nil, or reading it throws
                // and found stays null. Both pass, and anything else fails with its name and type.
                DynValue? found = null;
                try
                {
                    found = client.DoString($"return {name}");
                }
                catch (InterpreterException) { } // there is no such member
                Assert.True(found is null || found.IsNil(), $"{name} is a {found?.Type}");
            }
        );
    }

    [Fact]
    public void ScriptsRunInTheirOrderUntilOneFails()
    {
        var game = _project.Open();
        // The second script cannot be parsed. The first has run by then and keeps its effect, and
        // the third must not start.
        Load(game, "first = 1 Client.GetTopic('news').Add(function() heard = (heard or 0) + 1 end)", "this is no Lua", "third = 1");
        Assert.Equal("1 nil", Ask(game, "tostring(first) .. ' ' .. tostring(third)"));

        Ask(game, "Client.GetTopic('news').Call()");
        Load(game, "second = 1");
        Ask(game, "Client.GetTopic('news').Call()");
        // The script loaded last neither sets heard nor adds a listener, so the 1 stems from the
        // listener of the first Load. The global first is nil because the reload has emptied the
        // globals.
        Assert.Equal("nil 1 1", Ask(game, "tostring(first) .. ' ' .. second .. ' ' .. heard"));
    }

    [Fact]
    public void ATopicHasThirtyTwoListenersAndAnEndlessOneIsNotCalledAgain()
    {
        var game = _project.Open();
        // Each round adds a new function, 40 in all and one more at the end. A single tick must
        // call 32 of them; those beyond are left out without an error, or the script would have
        // failed.
        Load(
            game,
            """
            calls = 0
            local function one() calls = calls + 1 end
            for i = 1, 40 do Client.onTick.Add(function() one() end) end
            Client.onTick.Add(one)
            """
        );
        game.Update();
        Assert.Equal("32", Ask(game, "calls"));

        Load(
            game,
            """
            calls, ends = 0, 0
            Client.onTick.Add(function() ends = ends + 1 while true do end end)
            Client.onTick.Add(function(passed) calls = calls + 1 end)
            """
        );
        // Leaves the frame of loading, in which a script has the most time, so the endless
        // listener is stopped sooner.
        _world.Host.Step();
        game.Update();
        game.Update();
        // The endless listener ran in the first tick only, while the one after it was called in
        // both. A stopped listener thus loses its own place but not that of the others.
        Assert.Equal("1 2", Ask(game, "ends .. ' ' .. calls"));
    }

    [Fact]
    public void AListenerThatFailsLeavesItsCallerAsItWas()
    {
        var game = _project.Open();
        Load(
            game,
            """
            local topic = Client.GetTopic('broken')
            function fail() error('no') end
            topic.Add(fail)
            function count() local sum = 0 for i = 1, 3 do topic.Call(7, 8) sum = sum + i end return sum end
            """
        );
        // Each Call inside count fails in its listener, and the locals of count must survive that:
        // 1 + 2 + 3 = 6. The second 6 comes from a coroutine, which has a stack of its own.
        Assert.Equal("6 6", Ask(game, "count() .. ' ' .. coroutine.wrap(count)()"));

        Assert.Contains("test:(2,", Ask(game, "select(2, pcall(Client.DoString, 'fail()'))"));

        // What each failure left on the interpreter's stack would add up to an overflow.
        var broken = game.scriptManager.GetTopic("broken");
        // If each failed call left its 1000 arguments behind, 200 calls would pile up 200,000
        // values. The missing toast shows that no script was stopped.
        for (var i = 0; i < 200; i++)
            broken.Call(new object?[1000]);
        Assert.Null(_world.Host.Host.Objects.FindFirst<Popup_Toast>());
    }

    [Fact]
    public void ARectangleOfTheGameCanBeHandedToScripts()
    {
        var game = _project.Open();
        Load(game);
        var place = GameObject.CreateRectangle("sparks").Rectangle!;
        var context = game.scriptManager.CreateTable();
        context["sparks"] = new ScriptParticleSystem(place);
        // The second move must replace the first. Otherwise the one that takes 5 seconds would
        // still be pulling after half a second, and the place would not rest at its goal.
        game.scriptManager.DoString("sparks.DOMove(Point(99, 99), 5) sparks.DOMove(Point(10, 20), 0.1)", context);
        _world.Host.StepSeconds(0.5f);
        // Scripts count y downwards and the rectangle counts it upwards, so 20 becomes -20.
        Assert.Equal((10, -20), (place.AnchoredPosition.X, place.AnchoredPosition.Y));
    }

    [Fact]
    public void EventsCarryPlainValuesOnly()
    {
        var game = _project.Open();
        Load(game, "Client.GetTopic('door').Add(function(a, b, c, d) got = a .. b .. tostring(c) .. tostring(d) end)");
        Fire("door", ObjectArray.Write(["open ", 2.5, true, null]));
        Assert.Equal("open 2.5truenil", Ask(game, "got"));

        Load(game, "Client.GetTopic('door').Add(function(...) got = #{...} end)");
        // An event without arguments calls the listener with none, so the table made from them has
        // length 0.
        Fire("door", null);
        Assert.Equal("0", Ask(game, "got"));
        // Neither bytes that ObjectArray.Write did not make nor a topic nobody listens to may
        // throw here or change got.
        Fire("door", [0, 1, 2]);
        Fire("window", null);
        Assert.Equal("0", Ask(game, "got"));

        // Sends the event the way a packet from the server arrives, through GameManager, and not
        // through the Call of a topic.
        void Fire(string topic, byte[]? args) =>
            GameManager
                .Get()
                .DispatchEvent(GameEventType.SOCKET_GOT_PACKET, Packet.For(new FireGameEvent { topic = topic, args = args }, 0));
    }

    /// <summary>
    /// Runs each row as a script of its own and compares its result as text. The rows share one
    /// game, so a global or control left by one row is there for the next, which is why they keep
    /// to locals. Where a row returns several values, only the first counts: 'return given, 2'
    /// gives 5.
    /// </summary>
    [Fact]
    public void WhatScriptsCanDo()
    {
        // The shed lies inside the yard. For scripts GetMap(6) alone gives nil, and it is found
        // only when its parent is passed as the second argument.
        _project.Record.maps.Add(
            new TGameMapStub
            {
                id = 5,
                name = "yard",
                children =
                {
                    new TGameMapStub { id = 6, name = "shed" },
                },
            }
        );
        _project.Record.items.Add(new TGameItem());
        var game = _project.Open();
        Load(game);
        // Values that do not fit are adjusted without an error. Color keeps the low byte, so 300
        // becomes 300 - 256 = 44; a position of 5000000 ends at 1000000; 0 / 0 becomes 0; a slider
        // whose maximum is 1 turns 3 into 1, and raising its minimum to 8 lifts 7 to 8. A control
        // has one parent at a time: adding it elsewhere moves it, and adding it to itself or to
        // its own child changes nothing.
        Assert.All(
            ((string Text, string Expected)[])
                [
                    (
                        "local p = Panel(Rect(10, 20, 100, 50)) return p.x .. ' ' .. p.y .. ' ' .. p.width .. ' ' .. p.height",
                        "10 20 100 50"
                    ),
                    ("local p = Panel() p.anchor = 4 local a = p.anchor p.anchor = 9 return a .. ' ' .. p.anchor", "4 0"),
                    ("local p = Panel(Rect(5000000, 0, 1, 1)) return p.pivotX .. ' ' .. p.pivotY .. ' ' .. p.x", "0 0 1000000"),
                    ("local p = Panel() p.AddChild(p) return #p.children", "0"),
                    ("local a, b, c = Panel(), Panel(), Panel() a.AddChild(c) b.AddChild(c) return #a.children + #b.children", "2"),
                    (
                        "local a, b = Panel(), Panel() a.AddChild(b) b.AddChild(a) local n = #a.children + #b.children a.RemoveChild(b) return n .. ' ' .. #a.children .. ' ' .. tostring(b.parent)",
                        "1 0 nil"
                    ),
                    (
                        "local p = Panel(Rect(1, 2, 3, 4)) p.AttachToUnit(Point(0, 0), nil) return p.x .. ' ' .. tostring(p.visible) .. ' ' .. p.GetOrderIndex()",
                        "0 false -1"
                    ),
                    (
                        "local p = Panel() p.color = Color(300, 0, 128, 255) local c = p.color return c.r .. ' ' .. c.b .. ' ' .. c.a",
                        "44 128 255"
                    ),
                    (
                        "local s = Slider(Rect(0, 0, 200, 40)) s.backgroundTop = 8 s.value = 3 return s.backgroundTop .. ' ' .. s.value",
                        "8 1"
                    ),
                    ("local s = Slider() s.maxAmount = 10 s.value = 7 s.minAmount = 8 return s.value .. ' ' .. s.maxAmount", "8 10"),
                    (
                        "local g = GridPanel() g.cellSize = Point(30, 20) return g.width .. tostring(g.vertical) .. tostring(g.horizontal) .. g.cellSize.y",
                        "0truefalse20"
                    ),
                    (
                        "local p, a, b = Panel(), Panel(), Panel() p.AddChild(a) p.AddChild(b) a.OrderToLast() local last = a.GetOrderIndex() a.OrderToFirst() return last .. a.GetOrderIndex()",
                        "10"
                    ),
                    ("return Sprite('Models/Hats/Duck').sortOrder .. Image({}, Rect(0, 0, 7, 7)).width", "-17"),
                    ("local c = InputField().color return c.r .. ' ' .. c.a .. ' ' .. Text('a').textSize", "0 255 14"),
                    ("local b = Button('a') b.SetOpacity(51) return b.color.r .. ' ' .. b.color.a", "255 51"),
                    ("local p = Panel(Rect(0 / 0, 0, 1 / 0, 1)) return p.x .. ' ' .. p.y .. ' ' .. p.width", "0 0 1000000"),
                    (
                        "local s = ScrollPanel(Rect(0, 0, 90, 40)) local was = tostring(s.masked) .. tostring(s.showHorizontalScrollbar) s.masked = false s.showHorizontalScrollbar = true return was .. tostring(s.masked) .. tostring(s.showHorizontalScrollbar) .. s.content.width",
                        "truefalsefalsetrue90"
                    ),
                    (
                        "Client.ShowBuyItem('gold_pack', 1, function() end) Client.FireEvent('a') Client.FireEvent('a', nil) Client.FireEvent('a', {{}}) return 1",
                        "1"
                    ),
                    (
                        "local t, s = Client.GetTopic('sum'), '' t.Add(function(a, b) s = s .. a + b end) t.Call({1, 2}) t.Call(3, 4) return s",
                        "37"
                    ),
                    ("return Client.DoString('return given, 2', { given = 5 }) ", "5"),
                    ("local t = {3, 1, 2} table.sort(t) table.insert(t, 1, table.remove(t)) return table.concat(t, ',')", "3,1,2"),
                    ("return ('%5.1f|%02d|%s|%%'):format(2.25 + 1, 7, 'x'):sub(-7) .. ('ab'):rep(2, '-')", "|07|x|%ab-ab"),
                    (
                        "return ('%s %s %5s %s'):format(nil, true, 1.5, setmetatable({}, { __tostring = function() return 'me' end }))",
                        "nil true   1.5 me"
                    ),
                    ("local s = Sprite('') return s.sortOrder .. ' ' .. s.width", "-1 0"),
                    ("local b = Button('OK', Rect(0, 0, 90, 40)) return b.text .. ' ' .. b.textColor.r", "OK 255"),
                    ("Camera.target = Point(1, 2) return tostring(Camera.target)", "nil"),
                    ("return Client.width .. Client.height .. tostring(Client.field) .. tostring(Client.myPlayerUnit)", "00nilnil"),
                    ("return Utility.JSONSerialize(Utility.JSONParse('{\"a\":[1,\"b\",true]}'))", "{\"a\":[1,\"b\",true]}"),
                    ("return Utility.JSONSerialize({ a = print, b = { 1, Color(0, 0, 0, 0), json.null() } })", "{\"b\":[1,null]}"),
                    (
                        "return Client.GetMap(5).name .. tostring(Client.GetMap(6)) .. Client.GetMap(6, Client.GetMap(5)).name",
                        "yardnilshed"
                    ),
                    ("return ('key = value'):match('^(%w+)%s*=%s*(%w+)$')", "key"),
                    ("return ('  trim me '):gsub('^%s*(.-)%s*$', '[%1]')", "[trim me]"),
                    ("return (('one two'):gsub('%a+', function(w) return w == 'one' and 'three' end))", "three two"),
                    ("return (('$a and $b'):gsub('%$(%w)', { a = 'x' })) .. ('abc'):gsub('', '-')", "x and $b-a-b-c-"),
                    ("local s = '' for k, v in ('a=1, b=2'):gmatch('(%w)=(%d)') do s = s .. k .. v end return s", "a1b2"),
                    (
                        "local a, b, c = ('f(a(b)c)d'):find('%b()') return a .. ' ' .. b .. ' ' .. ('THE (quick) fox'):find('%f[%a]%a+%f[%A]', 5)",
                        "2 8 6"
                    ),
                    (
                        "return ('x.y'):find('.', 1, true) .. ('x[]^-]'):gsub('[]^-]', '') .. ('aa bb'):match('(%a)%1', 3) .. ('abc'):match('()c')",
                        "2x[b3"
                    ),
                    (
                        "return tostring(100 * 1.1) .. ' ' .. tostring(0.1 + 0.2) .. ' ' .. table.concat({ 1.1 * 3, 2^53 }, ' ') .. ' ' .. Text(3 * 0.1).text",
                        "110 0.3 3.3 9007199254740992 0.3"
                    ),
                    (
                        "local s = '' for _, text in ipairs({ '0xFF', ' 2.5e1 ', '1,5', 'nan', '' }) do s = s .. tostring(tonumber(text)) .. ' ' end return s .. tonumber('ff', 16)",
                        "255 25 nil nil nil 255"
                    ),
                    ("return dynamic.eval('1 + 2') .. ' ' .. #Client.GetItem(0).traits .. tostring(Client.GetItem(1))", "3 0nil"),
                ],
            row => Assert.Equal(row.Expected, game.scriptManager.DoString(row.Text).CastToString())
        );
    }

    [Fact]
    public void ScriptsChangeTheRecordsOfTheirProject()
    {
        _project.Record.items.Add(new TGameItem { name = "Spoon", memo = "Blunt" });
        var game = _project.Open();
        game.scriptManager.ReloadScript();
        game.scriptManager.DoString(
            "local i = Client.GetItem(0) i.name = 'Fork' i.attack = 7 i.coolTime = 0.5 i.canSell = true i.memo = nil"
        );
        var item = game.GetItem(0)!;
        // The script works on the very record the game holds, so its changes show here. A text set
        // to nil becomes empty.
        Assert.Equal(("Fork", 7, 0.5f, true, ""), (item.name, item.attack, item.coolTime, item.canSell, item.memo));

        // Unlike the text above, a number takes no nil. These assignments must raise an error that
        // pcall catches, and attack has to keep its 7.
        foreach (var wrong in (string[])["attack = {}", "attack = nil", "traits = {}", "l_name = Client", "nothing = 1"])
            Assert.False(game.scriptManager.DoString($"return (pcall(function() Client.GetItem(0).{wrong} end))").Boolean, wrong);
        Assert.Equal(7, item.attack);
    }

    [Fact]
    public void APageIsMadeOfItsRecords()
    {
        var inner = new TGameLayoutControl
        {
            id = "ok",
            type = ZimoControlType.Text,
            x = 50,
            isXPercent = true,
            width = 150,
            isWidthPercent = true,
        };
        var panel = new TGameLayoutControl
        {
            id = "panel",
            type = ZimoControlType.Panel,
            width = 200,
            height = 100,
            children =
            {
                inner,
                new() { id = "odd", type = 99 },
            },
        };
        var button = new TGameLayoutControl
        {
            id = "ok",
            type = ZimoControlType.Button,
            width = 50,
            isWidthPercent = true,
        };
        button.args.SetArg("onClickContent", "clicked = (clicked or '') .. 'action'");
        _project.Record.layoutPages.Add(new TGameLayoutPage { name = "Menu", controls = { panel, button } });
        var game = _project.Open();
        Load(game);

        // Two controls are called ok. The button comes first because it lies directly on the page,
        // although the panel was added before it; half of a page of width 0 is 0. The text is
        // all[2]: its x is 50% of the panel's 200, so 100, and its width of 150% is held at 100%,
        // so 200.
        Assert.Equal(
            "0 100 200",
            Ask(
                game,
                "(function() local p = Client.LoadPage('Menu') local all = p.GetControls('ok') return p.GetControl('ok').width .. ' ' .. all[2].x .. ' ' .. all[2].width end)()"
            )
        );
        Ask(game, "Client.GetPage('Menu').GetControl('ok').onClick.Add(function() clicked = 'listener ' end)");
        _world.Host.Host.Objects.FindFirst<Button>()!.Press();
        // The listener assigns clicked and the action of the record appends to it, so this text
        // appears only if the listener runs first.
        Assert.Equal("listener action", Ask(game, "clicked"));

        // Loading a page again replaces the one before. The step lets the old button go before the
        // buttons are counted.
        Ask(game, "Client.LoadPage('Menu')");
        _world.Host.Step();
        Assert.Single(_world.Host.Host.Objects.FindAll<Button>());
        Assert.Equal("nil", Ask(game, "tostring(Client.LoadPage('Nowhere'))"));
    }

    [Fact]
    public void TheArrowsMoveAScriptsSliderWhateverItsRange()
    {
        var game = _project.Open();
        Load(game, "slider = Slider(Rect(0, 0, 200, 40)) slider.maxAmount = 0.0002");
        // Tab gives the slider the focus, and three steps right and one left make two. They amount
        // to 0.1 of the range, so a step is 0.05 of it; a step of fixed size could jump across a
        // range of 0.0002.
        foreach (var key in (Key[])[Key.Tab, Key.Right, Key.Right, Key.Right, Key.Left])
            _world.Host.Press(key);
        Assert.Equal("0.1", Ask(game, "string.format('%.4g', slider.value / slider.maxAmount)"));

        var fill = _world.Host.Host.Objects.FindFirst<PictureSlider>()!.fill.GameObject.Rectangle!;
        // The filled part follows the value: 0.1 * 200 = 20 wide, at the full height of 40.
        Assert.Equal((20, 40), (fill.Width, fill.Height));
    }

    [Fact]
    public void TheFrameRateHoldsUntilTheGameEnds()
    {
        var game = _project.Open();
        Load(game, "Client.targetFrameRate = 30");
        Assert.Equal(30, _world.Host.Host.TargetFrameRate);
        // The host never goes below 10 frames here, but the script reads back the 2 it asked for.
        // Destroy puts the host back to -1, so the rate does not outlive the game.
        Load(game, "Client.targetFrameRate = 2");
        Assert.Equal(10, _world.Host.Host.TargetFrameRate);
        Assert.Equal("2", Ask(game, "Client.targetFrameRate"));
        game.Destroy();
        Assert.Equal(-1, _world.Host.Host.TargetFrameRate);
    }

    [Fact]
    public void AlertsAnswerAndAddressesAreAskedAbout()
    {
        var game = _project.Open();
        Load(game);
        Ask(game, "Client.ShowYesNoAlert('Cake?', function(answer) said = answer end)");
        _world.Game.GetPopup<Popup_Alert>()!.OnClickToOK();
        Assert.Equal("1", Ask(game, "said"));
        Ask(game, "Client.ShowYesNoAlert('More?', function(answer) said = answer end)");
        // Closing the alert without a choice counts as no, so the script gets 0 and is not left
        // waiting.
        Assert.True(_world.Game.HidePopup()); // as Escape does
        Assert.Equal("0", Ask(game, "said"));

        // An address of a local file is dropped without a question. A web address opens an alert
        // that names its host, so the player can see where it leads.
        Ask(game, "Client.OpenURL('file:///etc/passwd')");
        Assert.Null(_world.Game.GetPopup<Popup_Alert>());
        Ask(game, "Client.OpenURL('https://example.org/x')");
        Assert.Contains("example.org", _world.Game.GetPopup<Popup_Alert>()!.txtDesc.Text);
    }

    /// <summary>
    /// Replaces the scripts of the game and runs them in the order given. Each is stored as
    /// compressed UTF-8, the form ReloadScript reads, and each is called test, the name that error
    /// messages show. Without scripts it only resets the interpreter.
    /// </summary>
    private static void Load(MyPlayingGame game, params string[] scripts)
    {
        game.scriptManager.runScripts.Clear();
        foreach (var script in scripts)
            game.scriptManager.runScripts.Add(new TScript { name = "test", data = Zlib.Compress(Encoding.UTF8.GetBytes(script)) });
        game.scriptManager.ReloadScript();
    }

    /// <summary>
    /// Evaluates one expression and returns its first value as text. CastToString gives null for
    /// anything but a string or a number, so callers wrap a boolean or a possible nil in tostring.
    /// </summary>
    private static string? Ask(MyPlayingGame game, string expression) => game.scriptManager.DoString("return " + expression).CastToString();
}
