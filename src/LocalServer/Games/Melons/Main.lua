-- The server says when melons lie about and when somebody has picked one up.
local seconds, running = 0, false

local function say(text)
  Client.GetPage("Score").GetControl("score").text = "<b>" .. text
end

local function left(count)
  say(Client.GetStrings().custom1 .. count)
end

Client.onInit.Add(function()
  say(Client.GetStrings().custom3)
end)

Client.onTick.Add(function(passed)
  if running then seconds = seconds + passed end
end)

Client.GetTopic("scattered").Add(function(count, ago)
  seconds, running = ago, true
  left(count)
end)

Client.GetTopic("picked").Add(function(unit, name, count)
  local text = Text("<b>+1", Rect(0, 0, 80, 60))
  text.textSize = 48
  text.color = Color(255, 197, 58, 255)
  text.AttachToUnitID(Point(0, 3.1), unit) -- above the names
  Client.RunLater(function() text.Destroy() end, 0.8)

  if count > 0 then
    left(count)
    return
  end
  running = false
  say((Client.GetStrings().custom2:gsub("{0}", math.ceil(seconds))))
end)
