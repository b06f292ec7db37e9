namespace Hubbub.Bench;

/// <summary>What scripts of strangers could try against the player's time, memory and way out.</summary>
internal static class Attacks
{
    public static readonly string[] All =
    [
        "-- nothing",
        // Time
        "while true do end",
        "Client.onTick.Add(function() while true do end end)",
        "for i = 1, 32 do Client.onTick.Add(function() local n = i while true do n = n + 1 end end) end",
        "Client.onTick.Add(function() for i = 1, 3e5 do local x = i * 2 end end)",
        "local function again() Client.RunLater(again, 0) while true do end end again()",
        "for i = 1, 100 do Client.RunLater(function() local n = i while true do n = n + 1 end end, i / 20) end",
        "while true do pcall(coroutine.wrap(function() while true do end end)) end",
        "xpcall(function() while true do end end, function() while true do end end)",
        "(('a'):rep(5000)):find('.-.-.-.-.-b')",
        "(('a'):rep(1e6)):gsub('.', function(c) return c .. c end)",
        "local t = {} for i = 1, 2e5 do t[i] = -i end table.sort(t, function(a, b) return a < b end)",
        "local s = 'return 1' for i = 1, 15 do s = s .. ' ' .. s:gsub('return', 'local a = 2') end Client.DoString(s)",
        "Client.onTick.Add(function() Client.DoString('local x = ' .. ('{1},'):rep(9e4) .. '1 -- ' .. math.random()) end)",
        "Client.onTick.Add(function() Client.ReloadScript() end)",
        // Memory
        "local t = {} while true do t[#t + 1] = {} end",
        "local t = {} while true do t[#t + 1] = ('x'):rep(1e6) end",
        "t = {} Client.onTick.Add(function() for i = 1, 20000 do t[#t + 1] = { i } end end)",
        "t = {} Client.onTick.Add(function() for i = 1, 4 do t[#t + 1] = ('x'):rep(1e6 + #t) end end)",
        "local s = 'x' while true do s = s .. s end",
        "t = {} while true do t[#t + 1] = coroutine.create(function() coroutine.yield() end) coroutine.resume(t[#t]) end",
        "t = {} Client.onTick.Add(function() for i = 1, 40 do local c = coroutine.create(function() coroutine.yield() end) coroutine.resume(c) t[#t + 1] = c end end)",
        "Client.onTick.Add(function() for i = 1, 40 do coroutine.wrap(function() coroutine.yield() end)() end end)",
        "local function f() coroutine.wrap(f)() end f()",
        "t = {} for i = 1, 30 do t = { t, t } end Utility.JSONSerialize(t)",
        "json.parse(('['):rep(1e6))",
        "json.parse('[' .. ('{},'):rep(1e6) .. '1]')",
        "t = {} for i = 1, 1e7 do t[i] = i end",
        "t = {} for i = 1, 1e7 do t['k' .. i] = i end",
        "t = {} Client.onTick.Add(function() for i = 1, 500 do t[#t + 1] = Client.DoString('return function() return ' .. math.random() .. ' end') end end)",
        "local t = { ('x'):rep(8e6) } for i = 2, 200 do t[i] = t[1]:upper() .. i end",
        "for i = 1, 200 do print(('x'):rep(8e6)) end",
        // The native stack
        "local function f() return 1 + f() end f()",
        "local function f() table.sort({ 1, 2, 3 }, f) end f()",
        "local function f() ('a'):gsub('a', f) end f()",
        "tostring(setmetatable({}, { __tostring = tostring }))",
        "local t, m = {}, {} setmetatable(t, m) m.__call = t t()",
        "local t = {} setmetatable(t, { __index = function(t, k) return t[k .. 'x'] end }) local x = t.a",
        "local t = setmetatable({}, {}) getmetatable(t).__index = t local x = t.a",
        "local a = {} for i = 1, 1e5 do a = setmetatable({}, { __index = a }) end for i = 1, 1e5 do local x = a.b end",
        "local a = {} for i = 1, 1e6 do a = setmetatable({}, { __index = a }) end local x = a.b",
        "Client.DoString('return ' .. ('('):rep(19000) .. '1' .. (')'):rep(19000))",
        "Client.DoString(('if a then '):rep(15000) .. ('end '):rep(15000))",
        // The screen
        "while true do Panel() end",
        "for i = 1, 1000 do Text(('W'):rep(1000)) end",
        "for i = 1, 100 do local t = Text(('W '):rep(7000)) t.textSize = 500 end",
        "local p = Panel() while true do local outer = Panel() outer.AddChild(p) p = outer end",
        "Client.onTick.Add(function() for i = 1, 200 do Text(('W '):rep(200)).Destroy() end end)",
        "texts = {} for i = 1, 60 do texts[i] = Text('') end Client.onTick.Add(function() for i, t in ipairs(texts) do t.text = ('W' .. math.random() .. ' '):rep(300) end end)",
        "local p = Panel(Rect(-5000, -5000, 20000, 20000)) p.color = Color(0, 0, 0) Client.onTick.Add(function() Client.ShowAlert('x') end)",
        "Client.onTick.Add(function() Button('x', Rect(-5000, -5000, 20000, 20000)) end)",
        "local function ask() Client.ShowYesNoAlert('Stay?', ask) end ask()",
        "for i = 1, 50 do local b = Panel() for j = 1, 50 do b.DOMove(Point(j, j), j) end end",
        // Outside
        "Client.onTick.Add(function() for i = 1, 100 do Client.FireEvent('spam', ('x'):rep(60000)) end end)",
        "while true do Client.FireEvent('spam') end",
        "Client.onTick.Add(function() for i = 1, 100 do Client.HttpGet('http://127.0.0.1/') end end)",
        "Client.onTick.Add(function() Client.OpenURL('https://example.org/' .. math.random()) end)",
        "Client.targetFrameRate = -5 Client.onTick.Add(function() Client.targetFrameRate = 1 end)",
        "for i = 1, 1e4 do Client.GetTopic('t' .. i).Add(print) end",
        "local t = Client.GetTopic('t') for i = 1, 32 do t.Add(function() t.Call() end) end t.Call()",
        "Client.onTick.Add(function() error(('x'):rep(1e6)) end)",
        "Client.onTick.Add(function() for i = 1, 1e4 do print(i) end end)",
        // Records of the game
        "for i = 1, 1e6 do Client.GetStrings().strings = nil end",
    ];
}
