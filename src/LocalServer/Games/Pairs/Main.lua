-- Sixteen cards with eight things on them, each twice.
local things = { "Duck", "Crown", "Boot", "Key", "Teapot", "Bell", "Melon", "Banana" }
local size, gap, left, top = 190, 14, 69, 104

local cards, open, found, tries = {}, {}, 0, 0
local busy = false

local function control(name)
  return Client.GetPage("Table").GetControl(name)
end

local function show(card, isOpen)
  card.picture.visible = isOpen
  card.back.visible = not isOpen
  card.isOpen = isOpen
end

local function count()
  control("tries").text = "<b>" .. Client.GetStrings().custom1 .. tries
end

local function compare()
  local first, second = open[1], open[2]
  open = {}
  busy = false
  if first.thing ~= second.thing then
    show(first, false)
    show(second, false)
    return
  end
  found = found + 2
  if found == #cards then
    Client.ShowAlert((Client.GetStrings().custom2:gsub("{0}", tries)), deal)
  end
end

local function turn(card)
  if busy or card.isOpen or found == #cards then return end
  show(card, true)
  table.insert(open, card)
  if #open == 2 then
    tries = tries + 1
    count()
    busy = true
    Client.RunLater(compare, open[1].thing == open[2].thing and 0.2 or 1.4)
  end
end

function deal()
  for _, card in ipairs(cards) do card.button.Destroy() end
  cards, open, found, tries = {}, {}, 0, 0
  busy = false

  local deck = {}
  for _, thing in ipairs(things) do
    table.insert(deck, thing)
    table.insert(deck, thing)
  end
  for i = #deck, 2, -1 do
    local other = math.random(i)
    deck[i], deck[other] = deck[other], deck[i]
  end

  local board = control("table")
  for i, thing in ipairs(deck) do
    local column, row = (i - 1) % 4, math.floor((i - 1) / 4)
    local card = { thing = thing }
    card.button = Button("", Rect(left + column * (size + gap), top + row * (size + gap), size, size))
    card.button.SetOpacity(0)
    card.back = Image("Pictures/Back.png", Rect(0, 0, size, size))
    card.picture = Image("Pictures/" .. thing .. ".png", Rect(0, 0, size, size))
    card.button.AddChild(card.back)
    card.button.AddChild(card.picture)
    card.button.onClick.Add(function() turn(card) end)
    board.AddChild(card.button)
    cards[i] = card
    show(card, false)
  end
  count()
end

-- Nobody stands here with a bubble overhead.
local lines = 0
Client.GetTopic("said").Add(function(name, text)
  lines = lines + 1
  local line = lines
  control("said").text = "<b>" .. name .. ": " .. text
  Client.RunLater(function()
    if line == lines then control("said").text = "" end
  end, 6)
end)

math.randomseed(os.time())
Client.RunLater(deal, 0) -- the page is built anew after the scripts
